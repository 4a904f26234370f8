/*
 * Describes the rows of the campaign, the dungeons and the resources of the bay. Rows that derive
 * from MonsterRow share its monster fields, which is why their References name MonsterSkeleton,
 * BattleTalents and BattleDragon although these are not declared here. The others build on
 * BaseConfig directly. ConfigDataList fills the rows from JSON through FIELDS_OF, which names the
 * direct base first so that inherited fields are read too. Most rows are plain data; a few methods
 * turn cells into a title, a name or a price.
 */
#pragma once

#include "foundation/config/MonsterRow.h"

// Levels of the campaign.
struct AdventureLevelConfig : MonsterRow {
  int32_t Chapter = 0, LevelNum = 0;
  List<std::string> MainBackground, Background;
  // GetAdventureLevelName fills the placeholder with the level number, such as 3-7. Title ignores
  // this field and takes a text shared by all levels.
  std::string Name;  // a format with one placeholder
  List<int32_t> RewardItem;
  // RewardItem[1] is given ItemCount[1] times, so both lists must keep the same length and order.
  List<int32_t> ItemCount;  // parallel to RewardItem
  float UIScale = 0;
  int64_t Power = 0;
  std::string AttributeType;
  int32_t MonsterLevel = 0;
  FIELDS_OF(MonsterRow, Chapter, LevelNum, MainBackground, Background, Name, RewardItem, ItemCount,
            UIScale, Power, AttributeType, MonsterLevel)
  static constexpr auto References =
      "sprite: MainBackground Background; PropsConfig: RewardItem; skeleton: MonsterSkeleton; "
      "TalentConfig: BattleTalents; DragonGenieConfig: BattleDragon";

  std::string Title() const;                  // "Adventure 3-7"
  std::string GetAdventureLevelName() const;  // "Meadow 3-7"
};

// Campaign chapter rewards.
struct ChapterRewardConfig : BaseConfig {
  // The id of a row in AdventureLevelConfig, not a chapter number.
  int32_t LevelId = 0;
  List<int32_t> RewardItem, ItemCount;
  // References does not tie this to a table, unlike RewardItem.
  int32_t RewardEquip = 0;
  FIELDS_OF(BaseConfig, LevelId, RewardItem, ItemCount, RewardEquip)
  static constexpr auto References = "AdventureLevelConfig: LevelId; PropsConfig: RewardItem";
};

// Dungeon tower levels.
struct DungeonTowerConfig : MonsterRow {
  int32_t Chapter = 0, LevelNum = 0;
  // Three separate sets of items with their counts. References ties the item lists to PropsConfig;
  // the count lists are plain numbers.
  List<int32_t> FirstRewardItem, FirstItemCount, RewardItem, ItemCount, MopupRewardItem,
      MopupItemCount;
  int32_t ResetId = 0;
  float UIScale = 0;
  std::string AttributeType, BgImage;
  FIELDS_OF(MonsterRow, Chapter, LevelNum, FirstRewardItem, FirstItemCount, RewardItem, ItemCount,
            MopupRewardItem, MopupItemCount, ResetId, UIScale, AttributeType, BgImage)
  static constexpr auto References =
      "PropsConfig: FirstRewardItem RewardItem MopupRewardItem; skeleton: MonsterSkeleton; "
      "TalentConfig: BattleTalents; DragonGenieConfig: BattleDragon; sprite: BgImage";
};

// Dungeon tower run buffs.
struct DungeonTowerBuffConfig : BaseConfig {
  int32_t BuffType = 0;
  float BaseBuffValue = 0;
  std::string BuffName;
  int32_t Quality = 0;
  float BuffLevelBonus = 0;
  int32_t MaxLevel = 0;
  float Probability = 0;
  // BgName is declared as a sprite in References; TxtColor is text that the row stores as it
  // stands.
  std::string BgName, TxtColor;
  FIELDS_OF(BaseConfig, BuffType, BaseBuffValue, BuffName, Quality, BuffLevelBonus, MaxLevel,
            Probability, BgName, TxtColor)
  static constexpr auto References = "sprite: BgName";
};

// Egg dungeon levels.
struct EggDungeonConfig : MonsterRow {
  int32_t Index = 0;
  List<int32_t> FstProps, FstPropsCount;
  int32_t Props = 0, PropsCount = 0, QuickTime = 0;
  // Indexed by the number of sweeps already made, so the first entry is the price of the first
  // sweep. SweepPrice reads it and returns 0 when the list is empty.
  List<int32_t> QuickCost;
  int32_t UnlockLevel = 0;
  std::string MonsterIcon;
  FIELDS_OF(MonsterRow, Index, FstProps, FstPropsCount, Props, PropsCount, QuickTime, QuickCost,
            UnlockLevel, MonsterIcon)
  static constexpr auto References =
      "PropsConfig: FstProps Props; sprite: MonsterIcon; skeleton: MonsterSkeleton; TalentConfig: "
      "BattleTalents; DragonGenieConfig: BattleDragon";

  // In gems, after so many sweeps today. The last price also holds for sweeps beyond the list.
  int32_t SweepPrice(int32_t sweepsMade) const;
};

// Dragon (genie) damage dungeon levels.
struct GenieDungeonConfig : BaseConfig {
  int32_t Index = 0;
  List<int32_t> PropsList;
  List<float> PropsWeight;
  List<int32_t> PropsCount;
  int32_t BattleRoundMax = 0;
  // The monster's cells are declared in the row itself, since it does not derive from MonsterRow.
  // Of the three, References declares MonsterSkeleton alone.
  std::string MonsterName, MonsterPrefab, MonsterSkeleton;
  float UIScale = 0, Attack = 0, AntStun = 0, AntCrit = 0, AntCombo = 0, AntMiss = 0,
        AntCounter = 0, AntSuckBlood = 0;
  FIELDS_OF(BaseConfig, Index, PropsList, PropsWeight, PropsCount, BattleRoundMax, MonsterName,
            MonsterPrefab, MonsterSkeleton, UIScale, Attack, AntStun, AntCrit, AntCombo, AntMiss,
            AntCounter, AntSuckBlood)
  static constexpr auto References = "PropsConfig: PropsList; skeleton: MonsterSkeleton";

  // A constant of the class and not a cell, so it stays out of FIELDS_OF. Changing it means
  // changing the rows of RankConfig that carry it.
  static constexpr int32_t kRankType = 100;  // of its prizes in RankConfig
};

// Goddess dungeon levels.
struct GoddessDungeonConfig : MonsterRow {
  int32_t Type = 0;
  List<int32_t> Props, PropsCount;
  // Two separate thresholds, where EggDungeonConfig has a single UnlockLevel.
  int32_t UnlockLevel1 = 0, UnlockLevel2 = 0;
  std::string MonsterStage, GoddessChatIcon;
  FIELDS_OF(MonsterRow, Type, Props, PropsCount, UnlockLevel1, UnlockLevel2, MonsterStage,
            GoddessChatIcon)
  static constexpr auto References =
      "PropsConfig: Props; sprite: GoddessChatIcon; skeleton: MonsterSkeleton; TalentConfig: "
      "BattleTalents; DragonGenieConfig: BattleDragon";
};

// Instance dungeon entries.
struct InstanceDungeonConfig : BaseConfig {
  std::string Name;
  List<int32_t> Props;
  int32_t OpenLevel = 0;
  // This is where the row differs from CoveMenuListConfig, which has SubConfig instead; the other
  // fields are the same.
  std::string ViewName;
  FIELDS_OF(BaseConfig, Name, Props, OpenLevel, ViewName)
  static constexpr auto References = "PropsConfig: Props";
};

// Challenge menu entries.
struct CoveMenuListConfig : BaseConfig {
  std::string Name;
  List<int32_t> Props;
  int32_t OpenLevel = 0;
  std::string SubConfig;
  FIELDS_OF(BaseConfig, Name, Props, OpenLevel, SubConfig)
  static constexpr auto References = "PropsConfig: Props";
};

// Resources of the bay.
struct CollectablePropsConfig : BaseConfig {
  // ConfigManager looks these rows up by PropsId and Level together, so a resource has one row for
  // each level and Id plays no part in that search. Its index holds pointers to the rows and is
  // dropped by ConfigManager::Clear.
  int32_t PropsId = 0, Level = 0, Count = 0, Time = 0, MaxStaff = 0;
  FIELDS_OF(BaseConfig, PropsId, Level, Count, Time, MaxStaff)
  static constexpr auto References = "PropsConfig: PropsId";
};

// Reward boxes for the damage done in the dungeon of GenieDungeonConfig.
struct GenieDungeonDamageLevelConfig : BaseConfig {
  int32_t DamageLevel = 0, RewardBoxSum = 0;
  // 64 bits wide, unlike the two numbers above, so damage compared with it should be summed in
  // int64_t.
  int64_t DamageSum = 0;
  FIELDS_OF(BaseConfig, DamageLevel, RewardBoxSum, DamageSum)
};

// Collectable draw weights.
struct CollectableWeightsConfig : BaseConfig {
  // The only list here that References ties to a table; Level holds plain numbers.
  List<int32_t> PropsIds;
  List<float> PropsWeights;
  List<int32_t> Level;
  List<float> LevelWeights;
  FIELDS_OF(BaseConfig, PropsIds, PropsWeights, Level, LevelWeights)
  static constexpr auto References = "PropsConfig: PropsIds";
};
