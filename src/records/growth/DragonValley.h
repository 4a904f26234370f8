#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Ids.h"
#include "records/Identity.h"
#include "records/Ranking.h"

struct DragonExploringRankListData;
struct DragonGenieConfig;
struct DragonItemData;
struct DragonPickData;
struct DragonTaskData;
struct GamePlayerData;

// What differs between the two versions of the valley, apart from the names of its commands.
struct ValleyVersion {
  int32_t entry;  // its row of the running events
  Activity activity;
  int32_t minutes;  // between two incomes
  PackType packType;
  int32_t rankType;
};
constexpr ValleyVersion kFirstValley{1009, Activity::FirstValley, 5, PackType::FirstValley, 2},
    kSecondValley{10099, Activity::SecondValley, 10, PackType::SecondValley, 7};

struct DragonExploringLuckyTree {
  int32_t ActivityId = 0;
  List<int32_t> LotteryItem;      // prop ids of the 12 prizes, in cell order
  List<int32_t> ItemCount;        // parallel to LotteryItem
  List<float> ItemProbability;    // parallel to LotteryItem
  List<std::string> LotteryCost;  // "prop:count" each; the first names the wish token
  List<std::string> RareRewards;  // "prop:count" each
  float RareProbability = 0;
  List<int32_t> RareLimit;  // the most times each can be won, parallel to RareRewards
  List<std::string> HighRewards;
  float HighProbability = 0;
  List<std::string> LowerRewards;
  float LowerProbability = 0;
  FIELDS(ActivityId, LotteryItem, ItemCount, ItemProbability, LotteryCost, RareRewards,
         RareProbability, RareLimit, HighRewards, HighProbability, LowerRewards, LowerProbability)
};

struct DragonExploringData {
  static constexpr int32_t kMostIncome = 50000;
  static constexpr int32_t kQuickGainPeriods = 12;

  int32_t ActivityIndex = 1, ActivityId = int32_t(Activity::WishTree);
  std::string RoleId;
  int32_t TreeNum = 0;  // draws from the wish tree
  int32_t Income = 0;   // not yet collected
  int64_t UpdateTime = 0;
  int32_t RemainingTime = 0;  // seconds, 0 or less after the end
  int64_t IncomeTime = 0;
  Map<int32_t, int32_t> TreeLimit;                    // rare items already won, by item id
  Map<int32_t, List<Ptr<DragonItemData>>> DragonMap;  // slots by area
  List<Ptr<DragonTaskData>> Task;
  List<Ptr<DragonPickData>> PackList;
  FIELDS(ActivityIndex, ActivityId, RoleId, TreeNum, Income, UpdateTime, RemainingTime, IncomeTime,
         TreeLimit, DragonMap, Task, PackList)

  float _timeStamp = 0;   // game time of arrival; RemainingTime counts from it
  double nextIncome = 0;  // the game time at which IncomeTime is over

  Ptr<DragonItemData> SlotAt(int32_t areaRowId, int32_t pos) const;
  // A slot can be unlocked once the one before it is.
  bool IsPreUnlockable(int32_t areaRowId, int32_t pos) const;
  // The crystals that all dispatched dragons dig in one period.
  int64_t TotalGain() const;

  // Empties the slots, the tasks and the counts of rare items. The packs stay.
  void Dispose() {
    if (!TreeLimit.IsNone()) TreeLimit.clear();
    if (!DragonMap.IsNone()) DragonMap.clear();
    if (!Task.IsNone()) Task.clear();
  }
};

struct DragonItemData {
  Identity DragonId;  // 0 when empty
  int32_t ConfigId = 0;
  bool Double = false;  // doubles its income
  bool UnLock = false;
  FIELDS(DragonId, ConfigId, Double, UnLock)

  Ptr<DragonGenieConfig> GetConfig() const;  // none for an empty slot or an unknown kind
  int64_t Gain() const;                      // in one period
};

struct DragonTaskData {
  int32_t Id = 0, StartCounter = 0;
  bool IsGetReward = false;
  FIELDS(Id, StartCounter, IsGetReward)

  bool IsComplete(const GamePlayerData& player) const;
};

struct DragonExploringStatus {
  Identity Id;
  int32_t Config = 0;           // configuration id
  bool DispatchStatus = false;  // out exploring
  bool IsEnabled = true;        // may be sent out
  FIELDS(Id, Config, DispatchStatus, IsEnabled)
  int64_t RowId() const { return Id; }
};

struct DragonExploringIncome {
  int32_t Income = 0;
  int64_t IncomeTime = 0;
  FIELDS(Income, IncomeTime)
};

struct DragonPickData {
  int32_t Id = 0, Num = 0;
  FIELDS(Id, Num)
};

struct DragonExploringRankData {
  int32_t MyRank = 0, MyValue = 0;
  ::List<Ptr<DragonExploringRankListData>> List;
  FIELDS(MyRank, MyValue, List)
};

struct DragonExploringRankListData : GenieDungeonRankListData {
  int32_t Type = 0;
  FIELDS_OF(GenieDungeonRankListData, Type)
};
