#include "foundation/config/Hero.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<GameLevelConfig, GameLevelDescriptionContentConfig, LevelTaskConfig,
                          LevelTaskListConfig, MainMonsterConfig, MainMonsterAttConfig,
                          SeniorMonsterConfig, AppearanceConfig, CreateRoleConfig,
                          SkeletonPrefabConfig, BuffConfig, SkillBuffConfig, SkillConfig>
    tables;
