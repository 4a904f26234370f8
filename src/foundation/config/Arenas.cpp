#include "foundation/config/Arenas.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<WorldBossConfig, WorldBossTargetConfig, WorldBossTimeConfig,
                          PeakRobotConfig, PvPDailyRewardConfig, PvPWeeklyRewardConfig,
                          PeakArenaConfig>
    arenasTables;
