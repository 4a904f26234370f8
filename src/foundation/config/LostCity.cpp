#include "foundation/config/LostCity.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<MysteriousCityConfig, MysteriousMonsterConfig, MysteriousBuffConfig,
                          MysteriousChestConfig, MysteriousLockChestConfig, MysteriousFactorConfig,
                          MysteriousRanRewardConfig, MysteriousSeekConfig, MysteriousShopConfig,
                          MysteriousTalkConfig>
    lostCityTables;
