#include "foundation/config/TreasureMine.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<TreasureConfig, TreasureBondConfig, TreasureExcavateConfig,
                          TreasureLevelConfig, TreasureMapConfig, TreasureQuaLevelConfig,
                          TreasureQualityConfig, TreasureSkillConfig>
    treasureMineTables;
