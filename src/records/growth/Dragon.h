#pragma once

#include "engine/base/Reflect.h"

struct DragonBagSize;
struct DragonBond;
struct DragonDetail;
struct DragonGenieConfig;
struct GenieBonus;

struct DragonGenieData {
  Ptr<DragonBagSize> BagSize;
  List<Ptr<DragonDetail>> Dragons = kEmpty;
  List<Ptr<DragonDetail>> CatchList = kEmpty;  // offers of the capture shop
  int32_t InBattleDragonId = 0;                // configuration id, 0 or less for none
  List<Ptr<DragonBond>> DragonBonds = kEmpty;
  int32_t WishDragon = 0;                        // configuration id, below 1 for none
  int32_t WishCurrentTime = 0, WishMaxTime = 0;  // the wished dragon is certain when they meet
  int32_t DragonRefreshTimes = 0, AdRefreshTimes = 0;  // today
  FIELDS(BagSize, Dragons, CatchList, InBattleDragonId, DragonBonds, WishDragon, WishCurrentTime,
         WishMaxTime, DragonRefreshTimes, AdRefreshTimes)
};

struct DragonBagSize {
  int32_t Size = 0;                                   // bag capacity
  int32_t BuyBagSlotPropsId = 0, BuyBagSlotCost = 0;  // price of one more slot
  FIELDS(Size, BuyBagSlotPropsId, BuyBagSlotCost)
};

struct DragonDetail {
  std::string Id;
  int32_t ConfigId = 0;
  float HpBonus = 0, AttackBonus = 0, DefenseBonus = 0;  // what the hero gains
  List<Ptr<GenieBonus>> OtherBonus = kEmpty;
  int32_t BuyCostPropsId = 0, BuyCostCount = 0;  // price in the capture shop
  int32_t UpgradePropsId = 0, UpgradePropsCount = 0, SkillLevel = 1;
  float SkillValue = 0, SkillValue2 = 0;
  int32_t Level = 0, Star = 0;
  bool IsSold = false;      // an offer already bought
  bool IsLock = false;      // neither sold nor devoured
  int32_t CooperateId = 0;  // the dragon that it is paired with
  int32_t ResetTotalCount = 0, SellTotalCount = 0;
  Map<int32_t, int64_t> SellAssets;          // what selling it pays, by prop id
  List<Ptr<DragonBond>> TempBonds = kEmpty;  // bonds that it would activate
  FIELDS(Id, ConfigId, HpBonus, AttackBonus, DefenseBonus, OtherBonus, BuyCostPropsId, BuyCostCount,
         UpgradePropsId, UpgradePropsCount, SkillLevel, SkillValue, SkillValue2, Level, Star,
         IsSold, IsLock, CooperateId, ResetTotalCount, SellTotalCount, SellAssets, TempBonds)

  Ptr<DragonGenieConfig> config;
  const Ptr<DragonGenieConfig>& GetConfig();
};

struct GenieBonus {
  int32_t Id = 0;  // bonus type
  int32_t Quality = 0, Level = 0;
  float Value = 0;
  FIELDS(Id, Quality, Level, Value)
};

struct DragonBond {
  int32_t Id = 0;
  List<int32_t> DragonIds;     // configuration ids
  List<BoolItem> DragonReady;  // owned, parallel to DragonIds
  List<int32_t> BonusType;     // values of BonusTypeEnum
  List<float> BonusValue;      // parallel to BonusType
  FIELDS(Id, DragonIds, DragonReady, BonusType, BonusValue)
};
