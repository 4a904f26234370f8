#include "foundation/config/Guild.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<UnionBossConfig, UnionChallengeLevelConfig, UnionTaskConfig,
                          DezariDozerorDragonNameConfig, DezariDozerorMapConfig,
                          DezariDozerorObjectiveConfig, UnionChallengeAchConfig,
                          UnionDailyActivityConfig, UnionLevelConfig, DezariDozerorBuffConfig>
    guildTables;
