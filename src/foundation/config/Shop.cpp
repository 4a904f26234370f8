#include "foundation/config/Shop.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<AccumulatePayConfig, FundConfig, RechargeConfig, PrivilegeConfig,
                          ShopConfig, BlackMarketShopConfig, ComboRechargeConfig>
    shopTables;
