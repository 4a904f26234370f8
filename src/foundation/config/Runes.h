#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Quality, stars and level of a rune are three things:
// - The quality (N, R, SR or SSR) belongs to its kind and never changes.
// - Stars, up to ten, cost fragments. They strengthen the skill and raise the level cap, and a set
//   needs them for its next level. StageLevel, MaxSkillLevel, MaxEffectLevel and MinStageLevels
//   count stars.
// - Levels cost gold and dust. They raise the attack, life and defence that the rune gives.
struct SymbolConfig : BaseConfig {
  int32_t Type = 0;
  int32_t FragmentId = 0;  // the rune's fragment item id, unique in the table
  std::string Icon;
  int32_t Quality = 0;
  std::string QualityName;
  List<float> BattleEffectInit, BattleEffectAdd;
  int32_t MaxEffectLevel = 0, InscriptNum = 0;
  List<int32_t> EffectSkeletonBind;
  List<std::string> EffectSkeleton, EffectSkeletonAnim;
  int32_t EnergyAttackSkeletonBind = 0;
  std::string EnergyAttackSkeleton, EnergySkeletonAnim;
  int32_t AttackMode = 0;
  FIELDS_OF(BaseConfig, Type, FragmentId, Icon, Quality, QualityName, BattleEffectInit,
            BattleEffectAdd, MaxEffectLevel, InscriptNum, EffectSkeletonBind, EffectSkeleton,
            EffectSkeletonAnim, EnergyAttackSkeletonBind, EnergyAttackSkeleton, EnergySkeletonAnim,
            AttackMode)
  static constexpr auto References =
      "PropsConfig: FragmentId; sprite: Icon; skeleton: EffectSkeleton EnergyAttackSkeleton";
};

// Rune star stages.
struct SymbolStarConfig : BaseConfig {
  int32_t StageLevel = 0, MaxSkillLevel = 0, MaxLevel = 0, CostNum = 0;
  FIELDS_OF(BaseConfig, StageLevel, MaxSkillLevel, MaxLevel, CostNum)
};

// Rune codex suits.
struct SymbolSuitConfig : BaseConfig {
  List<int32_t> CollectionIds;
  int32_t MaxLevels = 0;
  List<int32_t> MinStageLevels;
  std::string PermanentBonusDesc;
  BonusTypeEnum PermanentBonusType = {};
  float PermanentBonusInit = 0, PermanentBonusAdd = 0;
  FIELDS_OF(BaseConfig, CollectionIds, MaxLevels, MinStageLevels, PermanentBonusDesc,
            PermanentBonusType, PermanentBonusInit, PermanentBonusAdd)
  static constexpr auto References = "SymbolConfig: CollectionIds";
};

// Rune levels.
struct SymbolUpgradeConfig : BaseConfig {
  int32_t Level = 0, CostItem = 0;
  int64_t PreviousNum = 0, TotalNum = 0, PreviousGold = 0, TotalGold = 0, BaseAttack = 0,
          BaseHp = 0, BaseDefense = 0;
  FIELDS_OF(BaseConfig, Level, CostItem, PreviousNum, TotalNum, PreviousGold, TotalGold, BaseAttack,
            BaseHp, BaseDefense)
  static constexpr auto References = "PropsConfig: CostItem";
};

// Rune inscriptions.
struct InscriptConfig : BaseConfig {
  int32_t InlayType = 0, GemType = 0;
  std::string ComnonName;
  int32_t QualityType = 0;
  std::string Icon, Border;
  BonusTypeEnum BonusType = {};
  float BaseAttribute = 0;
  int32_t MaxLevel = 0, NextLevel = 0;
  FIELDS_OF(BaseConfig, InlayType, GemType, ComnonName, QualityType, Icon, Border, BonusType,
            BaseAttribute, MaxLevel, NextLevel)
  static constexpr auto References = "sprite: Icon Border";
};
