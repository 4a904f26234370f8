#include "foundation/config/Items.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<PropsConfig, PropsGuideConfig, EquipmentConfig, BuildEquipmentDropsConfig,
                          OpenQualityConfig, SecondaryAttributeConfig, TertiaryAttributeConfig,
                          AttributeIconConfig, DragonConfig, DragonChestLevelConfig,
                          ElementRestraintConfig>
    itemsTables;
