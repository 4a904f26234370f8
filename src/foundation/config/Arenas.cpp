/*
 * Makes the tables of the world boss and the arenas during static initialization, one for each row
 * class listed.
 */
#include "foundation/config/Arenas.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<WorldBossConfig, WorldBossTargetConfig, WorldBossTimeConfig,
                          PeakRobotConfig, PvPDailyRewardConfig, PvPWeeklyRewardConfig,
                          PeakArenaConfig>
    arenasTables;
