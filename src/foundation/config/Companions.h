/*
 * Describes the rows of the companion tables (talents, goddesses, magic circles, cards and
 * attendants) as plain structs without methods of their own. Each struct derives from BaseConfig,
 * declares its fields and repeats their names in FIELDS_OF. Where present, the References text
 * pairs a target with the fields that point to it: another row type such as PropsConfig, or the
 * kinds sprite and skeleton. That text is separate from the declarations, so a renamed field has
 * to be renamed in the declaration, in FIELDS_OF and in References.
 */
#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Talents (elves).
struct TalentConfig : BaseConfig {
  // Holds the id of a PropsConfig row, as References states, and not the id of another talent.
  int32_t FragmentId = 0;
  std::string Icon, SkeletonName;
  int32_t Quality = 0;
  std::string QualityName, TextColor, QualityIcon, QualityBanner, BattleBorder, BattleIcon;
  List<float> BattleEffectInit, BattleEffectAdd;
  int32_t MaxLevel = 0;
  std::string PermanentBonus1Desc;
  // Four bonus slots follow, each with a description, a type, an Init and an Add. BonusTypeEnum
  // has no entry for "no bonus", so the zero that {} gives as type cannot by itself mark a slot as
  // unused.
  BonusTypeEnum PermanentBonus1Type = {};
  float PermanentBonus1Init = 0, PermanentBonus1Add = 0;
  std::string PermanentBonus2Desc;
  BonusTypeEnum PermanentBonus2Type = {};
  float PermanentBonus2Init = 0, PermanentBonus2Add = 0;
  std::string PermanentBonus3Desc;
  BonusTypeEnum PermanentBonus3Type = {};
  float PermanentBonus3Init = 0, PermanentBonus3Add = 0;
  std::string PermanentBonus4Desc;
  BonusTypeEnum PermanentBonus4Type = {};
  float PermanentBonus4Init = 0, PermanentBonus4Add = 0;
  List<int32_t> PopularityValue, LucyPopularityValue;
  FIELDS_OF(BaseConfig, FragmentId, Icon, SkeletonName, Quality, QualityName, TextColor,
            QualityIcon, QualityBanner, BattleBorder, BattleIcon, BattleEffectInit, BattleEffectAdd,
            MaxLevel, PermanentBonus1Desc, PermanentBonus1Type, PermanentBonus1Init,
            PermanentBonus1Add, PermanentBonus2Desc, PermanentBonus2Type, PermanentBonus2Init,
            PermanentBonus2Add, PermanentBonus3Desc, PermanentBonus3Type, PermanentBonus3Init,
            PermanentBonus3Add, PermanentBonus4Desc, PermanentBonus4Type, PermanentBonus4Init,
            PermanentBonus4Add, PopularityValue, LucyPopularityValue)
  static constexpr auto References =
      "PropsConfig: FragmentId; sprite: Icon QualityIcon QualityBanner BattleBorder BattleIcon; "
      "skeleton: SkeletonName";
};

// Talent collections.
struct TalentCollectionConfig : BaseConfig {
  std::string UnlockIcon, Icon;
  // CollectionIds points to TalentConfig here, while the field of the same name in
  // CardCollectionConfig points to CardConfig, so the two lists must not be mixed.
  List<int32_t> CollectionIds, MinTalentLevels;
  std::string PermanentBonus1Desc;
  // Type, Init and Add carry no slot number, unlike the description above them, so code written
  // for the numbered slots of TalentConfig does not fit by name.
  BonusTypeEnum PermanentBonusType = {};
  float PermanentBonusInit = 0, PermanentBonusAdd = 0;
  FIELDS_OF(BaseConfig, UnlockIcon, Icon, CollectionIds, MinTalentLevels, PermanentBonus1Desc,
            PermanentBonusType, PermanentBonusInit, PermanentBonusAdd)
  static constexpr auto References = "sprite: UnlockIcon Icon; TalentConfig: CollectionIds";
};

// Gifted-talent tree nodes.
struct GiftedConfig : BaseConfig {
  int32_t GiftedLevel = 0, GiftedLocation = 0;
  BonusTypeEnum BonusType = {};
  // Floats, so a fraction such as 0.05 survives; the fields of the same names in CardConfig are
  // integers.
  float BaseAttribute = 0, AddAttribute = 0;
  // Not listed in References, which for this row covers the icon alone.
  int32_t PassiveEffectId = 0;
  float BaseEffect = 0, AddEffect = 0;
  std::string Icon;
  int32_t UpgradeCost = 0, MaxLevel = 0, CostMax = 0, NeedNum = 0;
  FIELDS_OF(BaseConfig, GiftedLevel, GiftedLocation, BonusType, BaseAttribute, AddAttribute,
            PassiveEffectId, BaseEffect, AddEffect, Icon, UpgradeCost, MaxLevel, CostMax, NeedNum)
  static constexpr auto References = "sprite: Icon";
};

// Goddesses.
struct GoddessConfig : BaseConfig {
  std::string Icon;
  int32_t Quality = 0;
  std::string QualityName, QualityIcon, QualityBanner, SeaIcon, SkeletonName;
  // FightTalent1 and FightTalent2 are lists of texts here but single floats in GoddessSkinConfig,
  // so one cannot be assigned to the other.
  List<std::string> UnlockNeeds, FightTalent1, FightTalent2;
  int32_t MaxLevel = 0;
  List<int32_t> GoodOpinionLevel, GiftItem;
  // The value at an index belongs to the item at the same index: with GiftItem {11, 12} and
  // GiftExp {5, 20}, item 12 goes with 20. Insert or remove entries in both lists together.
  List<int32_t> GiftExp;  // parallel to GiftItem
  FIELDS_OF(BaseConfig, Icon, Quality, QualityName, QualityIcon, QualityBanner, SeaIcon,
            SkeletonName, UnlockNeeds, FightTalent1, FightTalent2, MaxLevel, GoodOpinionLevel,
            GiftItem, GiftExp)
  static constexpr auto References =
      "sprite: Icon QualityIcon QualityBanner SeaIcon; skeleton: SkeletonName; PropsConfig: "
      "GiftItem";
};

// Goddess levels.
struct GoddessLevelConfig : BaseConfig {
  // AttributeType is a plain integer, not a BonusTypeEnum, so the compiler does not check its
  // values against that enum.
  int32_t Level = 0, LevelupExp = 0, AttributeType = 0;
  float AttributeValue = 0;
  FIELDS_OF(BaseConfig, Level, LevelupExp, AttributeType, AttributeValue)
};

// Goddess world-tour outcomes.
struct GoddessTravelConfig : BaseConfig {
  float TargetPro = 0;
  List<int32_t> GiftItem, GiftItemCount;
  List<float> GiftItemPro;
  // These ids point to GoddessConfig, while GiftItem points to PropsConfig. GiftGoddessPro and
  // GiftGoddessExp are single values, so a row cannot give each goddess in the list a chance or
  // experience of her own.
  List<int32_t> GiftGoddess;
  float GiftGoddessPro = 0;
  int32_t GiftGoddessExp = 0;
  FIELDS_OF(BaseConfig, TargetPro, GiftItem, GiftItemCount, GiftItemPro, GiftGoddess,
            GiftGoddessPro, GiftGoddessExp)
  static constexpr auto References = "PropsConfig: GiftItem; GoddessConfig: GiftGoddess";
};

// Magic circles.
struct MagicCircleConfig : BaseConfig {
  // CostDiamond is an amount with no item id beside it, unlike the id and count pairs in
  // MagicCircleLevelConfig.
  int32_t TertiaryIndex = 0, CostDiamond = 0;
  std::string IconName;
  FIELDS_OF(BaseConfig, TertiaryIndex, CostDiamond, IconName)
  static constexpr auto References = "sprite: IconName";
};

// Magic-circle levels.
struct MagicCircleLevelConfig : BaseConfig {
  // Two separate prices, one for an upgrade and one for a breakthrough, each an item id with its
  // count. Both ids point to PropsConfig.
  int32_t StarLevel = 0, BreakthroughLevel = 0, UpgradePropsId = 0, UpgradePropsCount = 0,
          BreakthroughPropsId = 0, BreakthroughPropsCount = 0, BaseAttack = 0, BaseHp = 0,
          BaseDefense = 0;
  float BaseAnt = 0, SpecifyAnt = 0;
  int32_t AttackDiff = 0, HpDiff = 0, DefenseDiff = 0;
  FIELDS_OF(BaseConfig, StarLevel, BreakthroughLevel, UpgradePropsId, UpgradePropsCount,
            BreakthroughPropsId, BreakthroughPropsCount, BaseAttack, BaseHp, BaseDefense, BaseAnt,
            SpecifyAnt, AttackDiff, HpDiff, DefenseDiff)
  static constexpr auto References = "PropsConfig: UpgradePropsId BreakthroughPropsId";
};

// Monster-manual cards.
struct CardConfig : BaseConfig {
  int32_t Type = 0, FragmentId = 0;
  std::string Icon, Mask;
  int32_t Quality = 0;
  std::string QualityName, TextColor;
  BonusTypeEnum BonusType = {};
  // Spelled this way in FIELDS_OF too, so the two have to change together.
  std::string ComnonName;
  // Whole numbers, so an attribute step below 1 cannot be expressed for a card.
  int32_t BaseAttribute = 0, AddAttribute = 0, MaxLevel = 0;
  FIELDS_OF(BaseConfig, Type, FragmentId, Icon, Mask, Quality, QualityName, TextColor, BonusType,
            ComnonName, BaseAttribute, AddAttribute, MaxLevel)
  static constexpr auto References = "PropsConfig: FragmentId; sprite: Icon Mask";
};

// Card levels.
struct CardUpgradeConfig : BaseConfig {
  // Has the same fields as TalentUpgradeConfig but stays a type of its own, because
  // companionsTables tells its tables apart by row type.
  int32_t Level = 0, FragmentCount = 0;
  FIELDS_OF(BaseConfig, Level, FragmentCount)
};

// Card collections.
struct CardCollectionConfig : BaseConfig {
  std::string Name;
  // The ids are those of cards, as References states, although MinTalentLevels has the same name
  // as in TalentCollectionConfig.
  List<int32_t> CollectionIds, MinTalentLevels;
  std::string PermanentBonus1Desc;
  BonusTypeEnum PermanentBonusType = {};
  float PermanentBonusInit = 0, PermanentBonusAdd = 0;
  FIELDS_OF(BaseConfig, Name, CollectionIds, MinTalentLevels, PermanentBonus1Desc,
            PermanentBonusType, PermanentBonusInit, PermanentBonusAdd)
  static constexpr auto References = "CardConfig: CollectionIds";
};

// Talent levels.
struct TalentUpgradeConfig : BaseConfig {
  int32_t Level = 0, FragmentCount = 0;
  FIELDS_OF(BaseConfig, Level, FragmentCount)
};

// Goddess skins.
struct GoddessSkinConfig : BaseConfig {
  int32_t Type = 0;
  std::string Name, Icon;
  // One item and one count, so a skin can ask for several pieces of an item but not for two
  // different items.
  int32_t UnlockItem = 0, UnlockItemCount = 0;
  float FightTalent1 = 0, FightTalent2 = 0;
  FIELDS_OF(BaseConfig, Type, Name, Icon, UnlockItem, UnlockItemCount, FightTalent1, FightTalent2)
  static constexpr auto References = "sprite: Icon; PropsConfig: UnlockItem";
};

// Attendant qualities.
struct AttendantBaseConfig : BaseConfig {
  // The spelling is repeated in QuiltyName, in the BattleQuilty fields and in FIELDS_OF; a
  // correction in one place alone does not compile.
  int32_t Quilty = 0;
  std::string QuiltyName;
  List<int32_t> NeedLevel;
  int32_t UpgradeMax = 0, RecoverMax = 0, UpgradeCount = 0, Hp = 0, Attack = 0, Defense = 0;
  List<int32_t> BattleQuilty, BattleQuiltyPro;
  List<float> BattleQuiltyValue, Range;
  // The name also stands inside the References text, where the spelling has to stay the same as
  // here.
  int32_t RewadItem = 0;
  // A list of counts beside a single item id, so the entries vary the amount and not the kind of
  // reward.
  List<int32_t> RewadCount;
  FIELDS_OF(BaseConfig, Quilty, QuiltyName, NeedLevel, UpgradeMax, RecoverMax, UpgradeCount, Hp,
            Attack, Defense, BattleQuilty, BattleQuiltyPro, BattleQuiltyValue, Range, RewadItem,
            RewadCount)
  static constexpr auto References = "PropsConfig: RewadItem";
};

// Attendant battle levels.
struct AttendantBattleConfig : BaseConfig {
  int32_t LevelNeed = 0;
  std::string Name;
  float AddMultiplier = 0;
  FIELDS_OF(BaseConfig, LevelNeed, Name, AddMultiplier)
};

// Attendant origins.
struct AttendantBornConfig : BaseConfig {
  // JobType and Sex are bare integers with no enum to name their values.
  int32_t JobType = 0;
  std::string JobName;
  int32_t Sex = 0;
  // Names the kind of bonus only; the row has no field for its amount.
  BonusTypeEnum BonusType = {};
  FIELDS_OF(BaseConfig, JobType, JobName, Sex, BonusType)
};

// Attendant levels.
struct AttendantLevelConfig : BaseConfig {
  int32_t GraduateCount = 0, AddUpgradeMax = 0;
  // A float, while the two counts before it are whole numbers.
  float BattleValueMax = 0;
  FIELDS_OF(BaseConfig, GraduateCount, AddUpgradeMax, BattleValueMax)
};
