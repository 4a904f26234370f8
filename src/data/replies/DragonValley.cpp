#include "data/replies/DragonValley.h"

#include "data/ActivityManager.h"
#include "data/Editing.h"
#include "data/Hooks.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "net/commands/DragonValley.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"

namespace Valley {

const ValleyVersion& Version() {
  return EditPlayer().GameData->IdActivityClick == kSecondValley.entry ? kSecondValley
                                                                       : kFirstValley;
}

void EnterVersion(int32_t entry) { EditPlayer().GameData->IdActivityClick = entry; }

void EnterRunningVersion() {
  auto& schedule = ActivityManager::Instance();
  auto runs = [&](const ValleyVersion& version) {
    return schedule.PhaseOf(version.activity) == ActivityPhase::Running;
  };
  int32_t& entry = EditPlayer().GameData->IdActivityClick;
  bool isNeither = entry != Version().entry;
  if (!isNeither && runs(Version())) return;
  if (runs(kFirstValley)) {
    entry = kFirstValley.entry;
  } else if (runs(kSecondValley)) {
    entry = kSecondValley.entry;
  } else if (isNeither) {
    entry = kFirstValley.entry;
  }
}

}  // namespace Valley

void LogValleyAnalytics(const char* event, EventManager::Parameters parameters) {
  auto& player = EditState().ServerData;
  if (!EventManager::LogEvent || !player || !player->AttributeInfo) return;
  parameters["level"] = player->GameData->Level;
  parameters["user_power"] = player->AttributeInfo->BattleValue;
  parameters["source"] = Valley::Version().entry == kSecondValley.entry ? "v2" : "v1";
  EventManager::LogEvent(event, parameters);
}

namespace Commands {
namespace {

using namespace GameEventDef;

const Ptr<GamePlayerData>& Role() { return EditState().ServerData; }
Ptr<DragonExploringData> Valley() { return Role() ? Role()->dragonExploringData : nullptr; }

void StartIncomeCountdown(DragonExploringData& valley) {
  valley.nextIncome = Time::Game() + double(valley.IncomeTime);
}

const OnSuccess getDragonExploring(GetDragonExploring, [](const Ptr<DragonExploringData>& valley) {
  valley->_timeStamp = float(Time::Game());
  StartIncomeCountdown(*valley);
  if (auto& player = Role()) player->dragonExploringData = valley;
  AnnounceChange(&GamePlayerData::dragonExploringData);
});
const OnSuccess getTreeRewards(GetTreeRewards, [](const List<Ptr<AssertUpdate>>& won, int32_t) {
  Events.Raise(EVENT_DRAGONEXPLORING_WISHTREE_RESULT, won);
  GetDragonExploring();
});
const OnSuccess unlockDragonSlot(UnlockDragonSlot, [](int32_t, int32_t) {
  GetDragonExploring();
  LogValleyAnalytics("use_token_key");
});
const OnSuccess dispatchDragon(DispatchDragon,
                               [](int32_t, int32_t, int64_t) { GetDragonExploring(); });

// The reply names no task: the server has paid all that are complete.
const OnSuccess claimTasks(ClaimExploringTasks, [] {
  if (auto valley = Valley())
    for (auto& task : valley->Task) task->IsGetReward |= task->IsComplete(*Role());
  Events.Raise(EVENT_DRAGONEXPLORING_TASK_REWARD);
  AnnounceChange(&GamePlayerData::dragonExploringData);
});

void ShowIncomeToast(int32_t income) {
  DataHooks::ShowToast(Localize("DragonExploring/crystals_received", income));
}
const OnSuccess quickReceiveIncome(QuickReceiveIncome, [](int32_t income) {
  ShowIncomeToast(income);
  Events.Raise(EVENT_VALLEY_INCOME_TAKEN);
});
const OnSuccess receiveIncome(ReceiveIncome, [](int32_t income) {
  ShowIncomeToast(income);
  if (auto valley = Valley()) valley->Income = 0;
  AnnounceChange(&DragonExploringData::Income);
  Events.Raise(EVENT_VALLEY_INCOME_TAKEN);
});

void StoreIncome(const Ptr<DragonExploringIncome>& income) {
  if (auto valley = Valley()) {
    valley->Income = income->Income;
    valley->IncomeTime = income->IncomeTime;
    StartIncomeCountdown(*valley);
  }
  AnnounceChange(&DragonExploringData::Income);
}
const OnSuccess getDragonExploringIncome(GetDragonExploringIncome, StoreIncome);

void StoreValleyRanking(const Ptr<DragonExploringRankData>& ranking, int32_t) {
  if (auto& player = Role()) player->dragonExploringRankData = ranking;
  AnnounceChange(&GamePlayerData::dragonExploringRankData);
}
const OnSuccess getDragonRandDataList(GetDragonRandDataList, StoreValleyRanking);

void StoreExploringDragons(const List<Ptr<DragonExploringStatus>>& dragons) {
  if (auto& player = Role()) player->dragonExploringStatusList = dragons;
  AnnounceChange(&GamePlayerData::dragonExploringStatusList);
}
const OnSuccess getDragonExploringStatus(GetDragonExploringStatus, StoreExploringDragons);

}  // namespace

void GetDragonExploringTaskReward() {
  ClaimExploringTasks();
  LogValleyAnalytics("claim_token_key");
}

}  // namespace Commands
