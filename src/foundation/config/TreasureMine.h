#pragma once

#include "foundation/config/BaseConfig.h"

// Treasure-mine slots.
struct TreasureConfig : BaseConfig {
  int32_t SloName = 0, UnlockSlo = 0;
  List<std::string> Icon, ItemName, SuitIcon, SuitName;
  List<int32_t> UnlockLevel;
  FIELDS_OF(BaseConfig, SloName, UnlockSlo, Icon, ItemName, SuitIcon, SuitName, UnlockLevel)
  static constexpr auto References = "sprite: Icon SuitIcon";

  // Whether the pictures follow a part's suit, and not its quality.
  bool HasSuit() const { return SloName == 2; }
};

// Treasure bonds.
struct TreasureBondConfig : BaseConfig {
  std::string Name;
  List<int32_t> TreasureType, QualityNum, BonusType;
  List<float> BonusValue;  // parallel to BonusType
  FIELDS_OF(BaseConfig, Name, TreasureType, QualityNum, BonusType, BonusValue)
};

// Treasure-mine dig results.
struct TreasureExcavateConfig : BaseConfig {
  int32_t Type = 0;
  std::string Icon;
  float Probability = 0;
  int32_t IsProduct = 0, CostHammer = 0;
  FIELDS_OF(BaseConfig, Type, Icon, Probability, IsProduct, CostHammer)
  static constexpr auto References = "sprite: Icon";
};

// Treasure-mine levels.
struct TreasureLevelConfig : BaseConfig {
  int32_t Level = 0, LevelupExp = 0;
  std::string StageCostTime;
  FIELDS_OF(BaseConfig, Level, LevelupExp, StageCostTime)
};

// Treasure-mine maps.
struct TreasureMapConfig : BaseConfig {
  std::string MapBgName, BarName, MapListName;
  int32_t UnlockLevel = 0;
  List<int32_t> Reward;
  List<int32_t> RewardNum;  // parallel to Reward
  List<float> CollectionPro;
  FIELDS_OF(BaseConfig, MapBgName, BarName, MapListName, UnlockLevel, Reward, RewardNum,
            CollectionPro)
  static constexpr auto References = "sprite: MapBgName BarName MapListName; PropsConfig: Reward";
};

// Treasure levels per quality.
struct TreasureQuaLevelConfig : BaseConfig {
  int32_t Level = 0, CostItem = 0, CostNum = 0;
  int64_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0;
  FIELDS_OF(BaseConfig, Level, CostItem, CostNum, BaseHp, BaseAttack, BaseDefense)
  static constexpr auto References = "PropsConfig: CostItem";
};

// Treasure quality bonuses by level range.
struct TreasureQualityConfig : BaseConfig {
  List<int32_t> LevelRange;
  std::array<float, 9> Quality = {};     // Quality1 to Quality9
  std::array<float, 9> LevelBonus = {};  // LevelBonus1 to LevelBonus9
  FIELDS_OF(BaseConfig, LevelRange, Quality, LevelBonus)
};

// Skills of a suit of treasures.
struct TreasureSkillConfig : BaseConfig {
  std::string SuitIcon;
  int32_t MaxLevel = 0;
  float BattleEffectInit = 0, BattleEffectAdd = 0;
  FIELDS_OF(BaseConfig, SuitIcon, MaxLevel, BattleEffectInit, BattleEffectAdd)
  static constexpr auto References = "sprite: SuitIcon";

  float EffectAt(int32_t parts) const {
    return BattleEffectInit + BattleEffectAdd * float(parts - 1);
  }
};
