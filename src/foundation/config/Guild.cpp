/*
 * Defines one file-local ConfigTables object over the row types of Guild.h; nothing here reads it,
 * so construction is its purpose.
 */
#include "foundation/config/Guild.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<UnionBossConfig, UnionChallengeLevelConfig, UnionTaskConfig,
                          DezariDozerorDragonNameConfig, DezariDozerorMapConfig,
                          DezariDozerorObjectiveConfig, UnionChallengeAchConfig,
                          UnionDailyActivityConfig, UnionLevelConfig, DezariDozerorBuffConfig>
    guildTables;
