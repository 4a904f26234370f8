#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Ids.h"

// Items and currencies.
struct PropsConfig : BaseConfig {
  std::string Type, SubType, Icon;
  int32_t RareType = 0;
  std::string Border, TxtColor;
  int32_t UnlockId = 0;
  PackType BuyPackType = PackType::None;
  int32_t IsDisplay = 0, IsFragment = 0;
  List<int32_t> Merge;  // the material and how many make one
  int32_t UsageType = 0;
  List<int32_t> BoxItem;     // what a box holds; see ItemUsage
  List<int32_t> BoxItemNum;  // counts, parallel to BoxItem
  List<float> BoxItemDrop;   // drop rates, parallel to BoxItem
  List<std::string> Value;
  FIELDS_OF(BaseConfig, Type, SubType, Icon, RareType, Border, TxtColor, UnlockId, BuyPackType,
            IsDisplay, IsFragment, Merge, UsageType, BoxItem, BoxItemNum, BoxItemDrop, Value)
  static constexpr auto References = "sprite: Icon Border; UnlockConfig: UnlockId";
};

// Where an item can be obtained (source guide).
struct PropsGuideConfig : BaseConfig {
  float Rand = 0;
  std::string JumpName;
  int32_t Type = 0;
  List<int32_t> PropsId;
  std::string ViewName;
  TaskTypeEnum TaskType = {};
  int32_t UnlockId = 0;    // the feature of the screen
  int32_t ActivityId = 0;  // its event, unless the list of running events names the screen
  FIELDS_OF(BaseConfig, Rand, JumpName, Type, PropsId, ViewName, TaskType, UnlockId, ActivityId)
  static constexpr auto References = "PropsConfig: PropsId; UnlockConfig: UnlockId";
};

// Equipment names and icons by quality.
struct EquipmentConfig : BaseConfig {
  std::string Name;
  List<std::string> EquipmentName, Icon;
  FIELDS_OF(BaseConfig, Name, EquipmentName, Icon)
  static constexpr auto References = "sprite: Icon";
};

// Forge drops by anvil level.
struct BuildEquipmentDropsConfig : BaseConfig {
  int32_t AnvilLevel = 0;
  List<int32_t> DropAssertId, AllDropAssertId;
  List<int32_t> DropAssertIdUnlockLevel;  // parallel to AllDropAssertId
  FIELDS_OF(BaseConfig, AnvilLevel, DropAssertId, AllDropAssertId, DropAssertIdUnlockLevel)
  static constexpr auto References = "PropsConfig: DropAssertId AllDropAssertId";
};

// Odds of each quality by forge level.
struct OpenQualityConfig : BaseConfig {
  int32_t Level = 0;
  std::array<float, 59> Quality = {};  // Quality1 to Quality59
  int32_t MinQuality = 0, MaxQuality = 0, MaxShowQuality = 0, MinShowQuality = 0;
  List<std::string> DropMax;
  FIELDS_OF(BaseConfig, Level, Quality, MinQuality, MaxQuality, MaxShowQuality, MinShowQuality,
            DropMax)

  // The first nine qualities, and their weights in a draw.
  static List<int32_t> QualityList() { return {1, 2, 3, 4, 5, 6, 7, 8, 9}; }
  List<float> QualityListWeight() const {
    return List<float>(std::vector<float>(Quality.begin(), Quality.begin() + 9));
  }
};

// Secondary equipment attribute values by quality.
struct SecondaryAttributeConfig : BaseConfig {
  std::string Icon;
  std::array<List<float>, 59> Quality;  // Quality1 to Quality59
  FIELDS_OF(BaseConfig, Icon, Quality)
  static constexpr auto References = "sprite: Icon";

  // Only the first nine qualities are in use.
  List<float> GetRate(int32_t quality) const {
    return quality >= 1 && quality <= 9 ? Quality[quality - 1] : kEmpty;
  }
};

// Tertiary equipment attribute values by quality.
struct TertiaryAttributeConfig : BaseConfig {
  std::string Icon;
  std::array<List<float>, 69> Quality;  // Quality1 to Quality69
  FIELDS_OF(BaseConfig, Icon, Quality)
  static constexpr auto References = "sprite: Icon";

  // Only the first nine qualities are in use.
  List<float> GetRate(int32_t quality) const {
    return quality >= 1 && quality <= 9 ? Quality[quality - 1] : kEmpty;
  }
};

// Attribute icons and power weight per attribute type.
struct AttributeIconConfig : BaseConfig {
  BonusTypeEnum AttributeType = {};
  std::string Icon;
  int32_t Power = 0;
  std::string BuffIcon, DebuffIcon;
  FIELDS_OF(BaseConfig, AttributeType, Icon, Power, BuffIcon, DebuffIcon)
  static constexpr auto References = "sprite: Icon BuffIcon DebuffIcon";
};

// The equipment of a slot. A piece gains the bonuses with each level and quality above the first,
// and sells for its level times gold and experience.
struct DragonConfig : BaseConfig {
  std::string Name, BattlePrefabName, UIPrefabName, SkeletonName, Icon;
  ElementTypeEnum Element = {};
  float BaseAttack = 0, BaseHp = 0, BaseDefense = 0, BaseSpeed = 0, AtkLevelBonus = 0,
        HpLevelBonus = 0, DefLevelBonus = 0, SpeedLevelBonus = 0, QualityBonus = 0;
  int32_t SellGold = 0, SellExp = 0;
  int32_t DragonChestUnlockLevel = 0;  // chest level at which the dragon becomes available
  FIELDS_OF(BaseConfig, Name, BattlePrefabName, UIPrefabName, SkeletonName, Icon, Element,
            BaseAttack, BaseHp, BaseDefense, BaseSpeed, AtkLevelBonus, HpLevelBonus, DefLevelBonus,
            SpeedLevelBonus, QualityBonus, SellGold, SellExp, DragonChestUnlockLevel)
  static constexpr auto References = "skeleton: SkeletonName; sprite: Icon";
};

// Levels of the forge.
struct DragonChestLevelConfig : BaseConfig {
  int32_t Level = 0;
  int64_t CostGoldCount = 0, StageCostTime = 0;
  int32_t CostEnergyLimit = 0;
  std::string SkinName, SkinIcon;
  FIELDS_OF(BaseConfig, Level, CostGoldCount, StageCostTime, CostEnergyLimit, SkinName, SkinIcon)
  static constexpr auto References = "sprite: SkinIcon";
};

// Which equipment element restrains which.
struct ElementRestraintConfig : BaseConfig {
  ElementTypeEnum SelfElement = {}, RestraintElement = {}, BeRestraintElement = {};
  FIELDS_OF(BaseConfig, SelfElement, RestraintElement, BeRestraintElement)
};
