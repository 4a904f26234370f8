#include "foundation/config/Campaign.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<AdventureLevelConfig, ChapterRewardConfig, DungeonTowerConfig,
                          DungeonTowerBuffConfig, EggDungeonConfig, GenieDungeonConfig,
                          GoddessDungeonConfig, InstanceDungeonConfig, CoveMenuListConfig,
                          CollectablePropsConfig, GenieDungeonDamageLevelConfig,
                          CollectableWeightsConfig>
    tables;
