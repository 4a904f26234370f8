/*
 * Describes the rows of the activity tables, from schedules and tasks to lotteries and ranking
 * rewards. ConfigDataList reads the JSON into these fields and indexes the rows by the inherited
 * Id; when two rows share an Id, the first stays and the later one is dropped with a warning.
 * FIELDS_OF lists the fields for reflection, so a new field belongs there as well. References goes
 * into the traits of the table and ties fields to other tables or to sprites. It is plain text, so
 * renaming a field does not change it there.
 */
#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Activity schedules.
struct ActivityConfig : BaseConfig {
  // This class declares no References, so its table keeps the default of TableTraits.
  int32_t TotalType = 0, ActivityType = 0, CycleType = 0, OpenType = 0, OpenNum = 0;
  List<int32_t> OpenTime;
  int32_t OverType = 0, OverNum = 0;
  List<int32_t> OverTime;
  int32_t OpenLv = 0;
  FIELDS_OF(BaseConfig, TotalType, ActivityType, CycleType, OpenType, OpenNum, OpenTime, OverType,
            OverNum, OverTime, OpenLv)
};

// Activity tasks.
struct ActivityTaskConfig : BaseConfig {
  int32_t ActivityId = 0, ActivityType = 0;
  // The braces give the enum the value 0; without them it would start out indeterminate.
  TaskTypeEnum TaskType = {};
  int32_t TaskExtra = 0, TaskRequestValue = 0, CountType = 0;
  // These cells are text, yet References ties them to rows of PropsConfig, just as it ties the
  // numeric UnlockId to UnlockConfig.
  List<std::string> PropsIds;
  int32_t UnlockId = 0;
  FIELDS_OF(BaseConfig, ActivityId, ActivityType, TaskType, TaskExtra, TaskRequestValue, CountType,
            PropsIds, UnlockId)
  static constexpr auto References = "PropsConfig: PropsIds; UnlockConfig: UnlockId";
};

// Pillars-climb stages.
struct CycleActivityConfig : BaseConfig {
  int32_t ActivityId = 0, Type = 0;
  TaskTypeEnum TaskType = {};
  int32_t Value = 0;
  List<std::string> BasicRewards;
  int32_t OpenLv = 0;
  // Of these names, References declares BgName alone as a sprite.
  std::string TitleName, PillarTopName, PillarCycleName, PillarBottomName, BgName, DecoLightName,
      FontDecoName, LoadName, LoadMarkName, LoadCubeName;
  FIELDS_OF(BaseConfig, ActivityId, Type, TaskType, Value, BasicRewards, OpenLv, TitleName,
            PillarTopName, PillarCycleName, PillarBottomName, BgName, DecoLightName, FontDecoName,
            LoadName, LoadMarkName, LoadCubeName)
  static constexpr auto References = "PropsConfig: BasicRewards; sprite: BgName";
};

// Running-events sidebar entries.
struct DoingListConfig : BaseConfig {
  int32_t Type = 0, ListOrder = 0;
  // A list, so one entry can cover several activities, unlike the single ActivityId of the other
  // rows here.
  List<int32_t> ActivityId;
  std::string Icon, PrefabName, ViewName;
  int32_t BadgeID = 0, IsShowEffect = 0, IsHiding = 0;
  // Text, unlike the int32_t flags before it, so it can't be tested as a number.
  std::string IsBlockedWhenReviewed;
  // UnlockTaskId is the id of a row in TaskConfig; the level and the day are plain numbers.
  int32_t UnlockLevel = 0, UnlockTaskId = 0, UnlockOpenDay = 0;
  FIELDS_OF(BaseConfig, Type, ListOrder, ActivityId, Icon, PrefabName, ViewName, BadgeID,
            IsShowEffect, IsHiding, IsBlockedWhenReviewed, UnlockLevel, UnlockTaskId, UnlockOpenDay)
  static constexpr auto References = "sprite: Icon; TaskConfig: UnlockTaskId";
};

// Genie theatre entries.
struct GenieTheaterConfig : BaseConfig {
  int32_t ActivityId = 0, Star = 0;
  std::string Name, Icon, BackgroundImage;
  float Probability = 0;
  // One text cell, like Cost below, whereas Rewards is a list of them. References ties all three
  // to PropsConfig.
  std::string RefreshCost;
  List<int32_t> BaseIntegral;
  int32_t Position = 0;
  std::string Cost;
  List<std::string> Rewards;
  FIELDS_OF(BaseConfig, ActivityId, Star, Name, Icon, BackgroundImage, Probability, RefreshCost,
            BaseIntegral, Position, Cost, Rewards)
  static constexpr auto References =
      "sprite: Icon BackgroundImage; PropsConfig: RefreshCost Cost Rewards";
};

// Level giveaway rewards.
struct GiveBrawnConfig : BaseConfig {
  List<int32_t> Levels;
  int32_t ActivityId = 0, GiveType = 0;
  List<std::string> Rewards;
  FIELDS_OF(BaseConfig, Levels, ActivityId, GiveType, Rewards)
  static constexpr auto References = "PropsConfig: Rewards";
};

// Lottery wheels.
struct LuckyConfig : BaseConfig {
  int32_t ActivityId = 0;
  // This list and the next two share one index: LotteryItem[2] goes with ItemCount[2] and
  // ItemProbability[2]. An entry has to be inserted or removed in all three at once.
  List<int32_t> LotteryItem;
  List<int32_t> ItemCount;      // parallel to LotteryItem
  List<float> ItemProbability;  // parallel to LotteryItem
  List<std::string> LotteryCost;
  List<std::string> RareRewards;  // each begins with the item id and ":"
  float RareProbability = 0;
  // GetRareRewardLimit pairs the lists by position: if RareRewards holds entries beginning with
  // "10001:" and "10002:" and RareLimit is 3, 1, item 10002 can be won once. An item that is not
  // among the rare rewards yields 0.
  List<int32_t> RareLimit;  // parallel to RareRewards
  List<std::string> HighRewards;
  float HighProbability = 0;
  List<std::string> LowerRewards;
  float LowerProbability = 0;
  FIELDS_OF(BaseConfig, ActivityId, LotteryItem, ItemCount, ItemProbability, LotteryCost,
            RareRewards, RareProbability, RareLimit, HighRewards, HighProbability, LowerRewards,
            LowerProbability)
  static constexpr auto References =
      "PropsConfig: LotteryItem LotteryCost RareRewards HighRewards LowerRewards";
};

// Ranking rewards.
struct RankConfig : BaseConfig {
  // The prizes of GenieDungeonConfig are also rows of this table, marked by its kRankType.
  int32_t ActivityId = 0, RandType = 0;
  List<int32_t> Rank;
  List<std::string> Reward;
  int32_t AppearanceId = 0;
  FIELDS_OF(BaseConfig, ActivityId, RandType, Rank, Reward, AppearanceId)
  static constexpr auto References = "PropsConfig: Reward; AppearanceConfig: AppearanceId";
};

// Seven-day check-in rewards.
struct SevenLogConfig : BaseConfig {
  int32_t ActivityId = 0, Day = 0;
  List<std::string> Reward;
  FIELDS_OF(BaseConfig, ActivityId, Day, Reward)
  static constexpr auto References = "PropsConfig: Reward";
};

// Open-server trial point targets.
struct TrialTargetConfig : BaseConfig {
  // One item and one count for each target, where TargetConfig has a list of each.
  int32_t RequestIntegral = 0, PropId = 0, PropsCount = 0;
  FIELDS_OF(BaseConfig, RequestIntegral, PropId, PropsCount)
  static constexpr auto References = "PropsConfig: PropId";
};

// Activity ranking rewards by rank text.
struct RandConfig : BaseConfig {
  int32_t ActivityId = 0, RandType = 0;
  // The rank is text here, while RankConfig keeps a list of numbers, so code for one does not fit
  // the other.
  std::string Rand;
  List<std::string> Reward;
  FIELDS_OF(BaseConfig, ActivityId, RandType, Rand, Reward)
  static constexpr auto References = "PropsConfig: Reward";
};

// Point targets.
struct TargetConfig : BaseConfig {
  int32_t RequestIntegral = 0;
  List<int32_t> PropsIds, PropsCount;
  FIELDS_OF(BaseConfig, RequestIntegral, PropsIds, PropsCount)
  static constexpr auto References = "PropsConfig: PropsIds";
};

// Order tasks.
struct OrderTaskConfig : BaseConfig {
  // Unlike ActivityTaskConfig, this row brings its own description and belongs to no ActivityId.
  std::string TaskDesc;
  TaskTypeEnum TaskType = {};
  int32_t TaskExtra = 0, TaskRequestValue = 0, CountType = 0;
  List<std::string> PropsIds;
  FIELDS_OF(BaseConfig, TaskDesc, TaskType, TaskExtra, TaskRequestValue, CountType, PropsIds)
  static constexpr auto References = "PropsConfig: PropsIds";
};
