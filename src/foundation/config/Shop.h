#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Ids.h"

// Tiers of the accumulated top-up.
struct AccumulatePayConfig : BaseConfig {
  int32_t ActivityId = 0, Type = 0;
  std::string TypeDes;
  int32_t Value = 0;
  List<std::string> Rewards;
  FIELDS_OF(BaseConfig, ActivityId, Type, TypeDes, Value, Rewards)
  static constexpr auto References = "PropsConfig: Rewards";
};

// Growth fund tiers.
struct FundConfig : BaseConfig {
  int32_t Type = 0, RechargeId = 0;
  std::string TypeDes, Value;
  List<std::string> BasicRewards, BuyRewards;
  FIELDS_OF(BaseConfig, Type, RechargeId, TypeDes, Value, BasicRewards, BuyRewards)
  static constexpr auto References =
      "RechargeConfig: RechargeId; PropsConfig: BasicRewards BuyRewards";
};

// Packs.
struct RechargeConfig : BaseConfig {
  PackType RechargeType = PackType::None;
  List<std::string> Imgs, DropItem, Value, Value2;
  int32_t LimitBuyNum = 0, LimitBuyType = 0, BuyNum = 0, ResetType = 0, OldPrice = 0, NowPrice = 0;
  float Discount = 0;
  int32_t LastTime = 0, BuyTokens = 0, Rank = 0;
  FIELDS_OF(BaseConfig, RechargeType, Imgs, DropItem, Value, Value2, LimitBuyNum, LimitBuyType,
            BuyNum, ResetType, OldPrice, NowPrice, Discount, LastTime, BuyTokens, Rank)
  static constexpr auto References = "sprite: Imgs; PropsConfig: DropItem";
};

// Privilege values by privilege.
struct PrivilegeConfig : BaseConfig {
  int32_t Privilege = 0;
  List<std::string> Value;
  FIELDS_OF(BaseConfig, Privilege, Value)
};

// Shop goods.
struct ShopConfig : BaseConfig {
  int32_t ShopType = 0;
  std::string Remark;
  int32_t AssetId = 0, AssetCount = 0, BuyCostId = 0, BuyCostCount = 0, LimitCount = 0,
          LimitType = 0, UnlockType = 0, UnlockRequire = 0;
  FIELDS_OF(BaseConfig, ShopType, Remark, AssetId, AssetCount, BuyCostId, BuyCostCount, LimitCount,
            LimitType, UnlockType, UnlockRequire)
  static constexpr auto References = "PropsConfig: AssetId BuyCostId";
};

// Black-market goods.
struct BlackMarketShopConfig : ShopConfig {
  FIELDS_OF(ShopConfig)
};

// Pack combos.
struct ComboRechargeConfig : BaseConfig {
  std::string ComboName;
  List<int32_t> ComboItemId;
  FIELDS_OF(BaseConfig, ComboName, ComboItemId)
  static constexpr auto References = "RechargeConfig: ComboItemId";
};
