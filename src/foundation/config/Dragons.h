/*
 * Describes the rows of the dragon tables and holds the small calculations that belong to them.
 * The table rows derive from BaseConfig and list their fields in FIELDS_OF; DragonStarConfig and
 * DragonLevelConfig do not, since they are pieces read out of texts in a DragonRandomQualityConfig
 * row. That row keeps the pieces after the first lookup, so its lookups are not const and need a
 * row that may be changed. References names the fields that point to other tables, sprites or
 * skeletons.
 */
#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Dragons, the companions of the hero.
struct DragonGenieConfig : BaseConfig {
  // The missile and explosion prefabs and TextColor are not part of References, which covers the
  // skeleton and the sprites of this row.
  std::string SkeletonName, MissilePrefab, ExplosionPrefab, EntranceIcon, EntranceBg, Icon,
      TextColor, QualityIcon, QualityIconBackground, PurchaseCardBackground,
      PurchaseDescNameBarBackground, QualityBanner, UpgradeQualityBg;
  int32_t Quality = 0;
  std::string QualityName;
  int32_t MaxLevel = 0, SkillRound = 0;
  DragonSkillTypeEnum SkillType = {};
  int32_t IsLastingBuff = 0, LastingBuffMax = 0;
  List<int32_t> SkillBuffType;
  List<float> SkillBuffValue;  // parallel to SkillBuffType
  List<int32_t> SkillDebuff;
  List<float> SkillDebuffValue;  // parallel to SkillDebuff
  // Two independent Init and Add pairs; the second one has the suffix 2 on both names.
  float SkillAttackInit = 0, SkillAttackAdd = 0, SkillAttackInit2 = 0, SkillAttackAdd2 = 0;
  List<int32_t> SkillLevels;
  int32_t Income = 0;
  std::string ElementIcon, ExploretIcon, Border;
  // Begins with a small letter, unlike the other fields here, and FIELDS_OF repeats it that way.
  bool ignoreCapture = false;
  FIELDS_OF(BaseConfig, SkeletonName, MissilePrefab, ExplosionPrefab, EntranceIcon, EntranceBg,
            Icon, TextColor, QualityIcon, QualityIconBackground, PurchaseCardBackground,
            PurchaseDescNameBarBackground, QualityBanner, UpgradeQualityBg, Quality, QualityName,
            MaxLevel, SkillRound, SkillType, IsLastingBuff, LastingBuffMax, SkillBuffType,
            SkillBuffValue, SkillDebuff, SkillDebuffValue, SkillAttackInit, SkillAttackAdd,
            SkillAttackInit2, SkillAttackAdd2, SkillLevels, Income, ElementIcon, ExploretIcon,
            Border, ignoreCapture)
  static constexpr auto References =
      "skeleton: SkeletonName; sprite: EntranceIcon EntranceBg Icon QualityIcon "
      "QualityIconBackground PurchaseCardBackground PurchaseDescNameBarBackground QualityBanner "
      "UpgradeQualityBg ElementIcon ExploretIcon Border";
};

// Looks of a quality, under quality + 10000.
struct DragonQualityConfig : BaseConfig {
  // The row id and this value differ by the offset: quality 3 is found under id 10003, not under
  // 3.
  int32_t Quality = 0;
  std::string IconName;
  int32_t StarCount = 0;
  std::string IconNameBg, ProbablityBarBgName, PaomadengAnimName, ColorStr;
  FIELDS_OF(BaseConfig, Quality, IconName, StarCount, IconNameBg, ProbablityBarBgName,
            PaomadengAnimName, ColorStr)
  static constexpr auto References = "sprite: IconName IconNameBg ProbablityBarBgName";
};

// Dragon attribute entries.
struct DragonAttributeEntryConfig : BaseConfig {
  std::string Name, ComnonName;
  BonusTypeEnum BonusType = {};
  // Three groups of value, icon and background, one per quality. They are separate fields and not
  // an array, so code that has a quality number must choose the group by a branch.
  float Quality1 = 0;
  std::string Quality1BonusIcon, Quality1Background;
  float Quality2 = 0;
  std::string Quality2BonusIcon, Quality2Background;
  float Quality3 = 0;
  std::string Quality3BonusIcon, Quality3Background;
  int32_t MaxLevel = 0;
  FIELDS_OF(BaseConfig, Name, ComnonName, BonusType, Quality1, Quality1BonusIcon,
            Quality1Background, Quality2, Quality2BonusIcon, Quality2Background, Quality3,
            Quality3BonusIcon, Quality3Background, MaxLevel)
  static constexpr auto References =
      "sprite: Quality1BonusIcon Quality1Background Quality2BonusIcon Quality2Background "
      "Quality3BonusIcon Quality3Background";
};

// Dragon bonds.
struct DragonBondConfig : BaseConfig {
  // The bonus types are plain integers here, while DragonAttributeEntryConfig uses BonusTypeEnum,
  // so comparing the two takes a cast.
  List<int32_t> DragonIds, BonusType;
  List<float> BonusValue;  // parallel to BonusType
  FIELDS_OF(BaseConfig, DragonIds, BonusType, BonusValue)
  static constexpr auto References = "DragonGenieConfig: DragonIds";
};

// Stars from Start to End, read from "start:end:requestStar:requestCount".
struct DragonStarConfig {
  // The text "1:5:-1:2" gives Start 1, End 5, requestStar -1 and RequestCount 2. A requestStar of
  // zero or more is a distance below the target: for star 5, the value 1 asks for dragons of star
  // 4 and the value 0 for dragons of star 5.
  int32_t Start = 0, End = 0, requestStar = 0, RequestCount = 0;

  // The star of the dragons that must be devoured to reach `star`; -1 when any will do.
  int32_t GetRequestStar(int32_t star) const { return requestStar < 0 ? -1 : star - requestStar; }
};

// Levels from Start to End, read from "start:end:add".
struct DragonLevelConfig {
  // Both ends belong to the range: "2:10:20" covers levels 2 and 10 and everything between them,
  // with CountAdd 20.
  int32_t Start = 0, End = 0, CountAdd = 0;
};

// Dragon rules per quality.
struct DragonRandomQualityConfig : BaseConfig {
  float Probability = 0;
  int32_t BuyPropsId = 0, BuyPropsCount = 0, UpgradePropsId = 0, UpgradePropsCount = 0;
  // Levels() reads these texts. A text that lacks a number makes the first lookup throw
  // std::invalid_argument, not the loading of the field.
  List<std::string> UpgradePropsCountAdd;  // "start:end:add"
  int32_t RefreshDiamondCount = 0, Count = 0;
  List<float> EntryQualityWeights;
  int32_t SellPropsCount = 0;
  float AttributeBonusInit = 0, AttributeBonusLevelAdd = 0;
  // Indexed by the position of the range in UpStart, so it needs an entry for each range a climb
  // can end in, in the same order. The first entry counts per star, the later ones once per range.
  List<float> AttributeBonusStarAdd;
  // Stars() reads these texts in their order. Keep the ranges ascending, because the lookups take
  // the first one that fits.
  List<std::string> UpStart;  // "start:end:requestStar:requestCount"
  float BattleDragonScale = 0, MinorDragonScale = 0;
  FIELDS_OF(BaseConfig, Probability, BuyPropsId, BuyPropsCount, UpgradePropsId, UpgradePropsCount,
            UpgradePropsCountAdd, RefreshDiamondCount, Count, EntryQualityWeights, SellPropsCount,
            AttributeBonusInit, AttributeBonusLevelAdd, AttributeBonusStarAdd, UpStart,
            BattleDragonScale, MinorDragonScale)
  static constexpr auto References = "PropsConfig: BuyPropsId UpgradePropsId";

  // The range of the next star, or nullptr.
  const DragonStarConfig* GetDragonStarConfig(int32_t star);
  // What the dragon gains by going up `add` stars, but not beyond the range of `star`.
  float GetAttributeBonusStarAdd(int32_t star, int32_t add);
  // Takes the present level and gives the count for reaching the next one, or 0 when no range
  // covers that next level.
  int32_t GetUpgradePropsCount(int32_t level);

 private:
  // Read from the texts on first use.
  const List<DragonStarConfig>& Stars();
  // The first call writes to the row; later calls return the same list.
  const List<DragonLevelConfig>& Levels();
  // Both lists are left out of FIELDS_OF because they are derived from the texts. Once filled they
  // do not follow a change of UpStart or UpgradePropsCountAdd. The pointer from
  // GetDragonStarConfig leads into upStar, so it must not outlive the row or a change of that
  // list.
  List<DragonStarConfig> upStar;
  List<DragonLevelConfig> levelAdd;
};

// Dragon-valley exploring areas.
struct DragonExploringConfig : BaseConfig {
  int32_t ActivityId = 0, AreaId = 0;
  std::string Name;
  List<int32_t> UnlockCostItem;
  List<int32_t> CostItemNum;  // parallel to UnlockCostItem
  // Points to DragonGenieConfig, while UnlockCostItem points to PropsConfig.
  List<int32_t> DragonId;
  FIELDS_OF(BaseConfig, ActivityId, AreaId, Name, UnlockCostItem, CostItemNum, DragonId)
  static constexpr auto References = "PropsConfig: UnlockCostItem; DragonGenieConfig: DragonId";
};

// Dragon souls.
struct DragonSoulConfig : BaseConfig {
  // A list of icons, so code that wants one picture has to choose an index; each entry is treated
  // as a sprite by References.
  List<std::string> Icon;
  List<int32_t> UnlockLevel;
  FIELDS_OF(BaseConfig, Icon, UnlockLevel)
  static constexpr auto References = "sprite: Icon";
};

// Dragon-soul levels.
struct DragonSoulLevelConfig : BaseConfig {
  int32_t Level = 0, LevelupExp = 0;
  // Kept as text although the name speaks of a time, so it must be converted before any
  // arithmetic.
  std::string StageCostTime;
  FIELDS_OF(BaseConfig, Level, LevelupExp, StageCostTime)
};

// Dragon-soul quality bonuses by level range.
struct DragonSoulQualityConfig : BaseConfig {
  // A list of integers, unlike the colon-separated texts of DragonRandomQualityConfig, so it needs
  // no ReadRanges.
  List<int32_t> LevelRange;
  // The index is one below the number in the name: Quality3 is Quality[2] and Quality9 is
  // Quality[8]. Index 9 lies outside the array.
  std::array<float, 9> Quality = {};     // Quality1 to Quality9
  std::array<float, 9> LevelBonus = {};  // LevelBonus1 to LevelBonus9
  FIELDS_OF(BaseConfig, LevelRange, Quality, LevelBonus)
};

// Dragon-soul skills.
struct DragonSoulSkillConfig : BaseConfig {
  std::string Icon, Describe;
  int32_t MaxLevel = 0;
  float BattleEffectInit = 0, BattleEffectAdd = 0;
  FIELDS_OF(BaseConfig, Icon, Describe, MaxLevel, BattleEffectInit, BattleEffectAdd)
  static constexpr auto References = "sprite: Icon";

  // Levels count from 1, where the result is BattleEffectInit alone. With Init 0.1 and Add 0.02,
  // level 4 gives 0.1 + 0.02 * 3 = 0.16. MaxLevel is not applied, so the caller must keep the
  // level within it.
  float EffectAt(int32_t level) const {
    return BattleEffectInit + BattleEffectAdd * float(level - 1);
  }
};

// Price of one more dragon bag slot.
struct DragonBagSlotLevelConfig : BaseConfig {
  // The item and its count belong together; the count says nothing without the id, which points to
  // PropsConfig.
  int32_t CostPropId = 0, CostPropCount = 0;
  FIELDS_OF(BaseConfig, CostPropId, CostPropCount)
  static constexpr auto References = "PropsConfig: CostPropId";
};

// Dragon entry refresh and lock prices by unlock level.
struct DragonEntryRefreshConfig : BaseConfig {
  // Refreshing and locking have separate item ids, so the two may be paid with different items.
  int32_t UnlockLevel = 0, RefreshPropsId = 0, RefreshPropsCount = 0, LockPropsId = 0,
          LockPropsCount = 0;
  FIELDS_OF(BaseConfig, UnlockLevel, RefreshPropsId, RefreshPropsCount, LockPropsId, LockPropsCount)
  static constexpr auto References = "PropsConfig: RefreshPropsId LockPropsId";
};

// Random value ranges by level range.
struct DragonLevelRandomConfig : BaseConfig {
  List<int32_t> LevelRange;
  List<float> ValueRange;
  FIELDS_OF(BaseConfig, LevelRange, ValueRange)
};

// Random entry rules.
struct DragonRandomEntryConfig : BaseConfig {
  float Probability = 0;
  int32_t CostPropsId = 0, CostCount = 0, Count = 0;
  // DragonRandomQualityConfig has a list of the same name; each row type holds its own, and a
  // change in one does not reach the other.
  List<float> EntryQualityWeights;
  FIELDS_OF(BaseConfig, Probability, CostPropsId, CostCount, Count, EntryQualityWeights)
  static constexpr auto References = "PropsConfig: CostPropsId";
};

// Dragon-valley ranking rewards.
struct DragonExploringRewardData : BaseConfig {
  int32_t ActivityId = 0, RandType = 0;
  List<int32_t> Rank;
  // Texts, although References links them to PropsConfig, so an item id has to be taken out of the
  // text first.
  List<std::string> Reward;
  // Points to AppearanceConfig, which is declared with the hero tables.
  int32_t AppearanceId = 0;
  FIELDS_OF(BaseConfig, ActivityId, RandType, Rank, Reward, AppearanceId)
  static constexpr auto References = "PropsConfig: Reward; AppearanceConfig: AppearanceId";
  // No other row type in this header sets this flag.
  static constexpr bool HasArrays = true;
};
