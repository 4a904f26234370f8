#include "progress/redpoints/logics/OpenServerLogics.h"

#include <algorithm>
#include <set>

#include "data/ActivityManager.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "net/commands/Activities.h"
#include "net/commands/DragonValley.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"
#include "ui/UIManager.h"

using namespace GameEventDef;

namespace {

bool CanEnter(Activity activity) { return ActivityManager::Instance().CanEnter(activity); }

bool IsValleyOpen() { return CanEnter(kFirstValley.activity) || CanEnter(kSecondValley.activity); }

// Without the purchase entrance the page with the pack is hidden.
bool CanTakeFreePack(int32_t timesTaken) {
  return timesTaken == 0 && DataManager::Instance().ShowPurchaseEntrance;
}

bool HasTrialTarget(const SevenDayActivityData& trial) {
  constexpr size_t kTargetsShown = 5;
  auto& rows = ConfigManager::Instance().GetList<TrialTargetConfig>();
  for (size_t i = 0; i < std::min(rows.size(), kTargetsShown); ++i)
    if (CanClaimTrialTarget(*rows[i], trial.TargetProgress, trial.TargetReward)) return true;
  return false;
}

bool HasTrialExchange(const SevenDayActivityData& trial) {
  return std::ranges::any_of(trial.Exchanges, [](auto& bought) {
    auto& row = Lookup<ShopConfig>(bought.first);
    return row && bought.second < row->LimitCount &&
           Player().GetPropsCount(Props::FestivalToken) >= row->BuyCostCount;
  });
}

bool CanPlaceDragon(const DragonExploringData& valley) {
  bool hasEmptyPlace = false;
  std::set<int32_t> placed;
  for (auto& [area, places] : valley.DragonMap) {
    for (auto& place : places) {
      if (!place || !place->UnLock) continue;
      hasEmptyPlace |= place->DragonId < 1;
      placed.insert(place->DragonId);
    }
  }
  auto& owned = Player().DragonData;
  return hasEmptyPlace && owned && std::ranges::any_of(owned->Dragons, [&](auto& dragon) {
           int32_t id = 0;
           return Utf8::ParseNumber(dragon->Id, id) && !placed.contains(id);
         });
}

}  // namespace

bool ActivityTasks::GetIsComplete(const Ptr<ActivityTaskConfig>& row, int32_t startCounter) {
  auto* count = row ? Player().Counter.Find(row->TaskType) : nullptr;
  return count && *count - startCounter >= row->TaskRequestValue;
}

bool ActivityTasks::checkTask(const Ptr<SevenDayActivityTaskItemData>& task) {
  return CanClaimEventTask(*task, Player());
}

void EventDotsLogic::InitEvents() {
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, [this] { Refresh(); });
  // The event may end before the server sends the next schedule.
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, [this] { ClearIfClosed(); });
}

bool EventDotsLogic::IsOpen() const { return CanEnter(activity); }

void EventDotsLogic::Refresh() {
  ClearIfClosed();
  if (IsOpen()) Ask();
}

void EventDotsLogic::ClearIfClosed() {
  if (IsOpen()) return;
  for (RedPointConst point : points) SetRedPointNum(point, 0);
}

OpenServerHolidayLogic::OpenServerHolidayLogic()
    : EventDotsLogic(Activity::Trial, {RedPointConst::OpenServer_HOLIDAY_PACK_Finish,
                                       RedPointConst::OpenServer_HOLIDAY_TRAIL_TASK,
                                       RedPointConst::OpenServer_HOLIDAY_TRAIL_TARGET,
                                       RedPointConst::OpenServer_HOLIDAY_EXCHANGE_Available}) {}

void OpenServerHolidayLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH,
                 [this](const Ptr<SevenDayActivityData>& trial) {
                   if (!trial) return Refresh();
                   data = trial;
                   Count();
                 });
}

void OpenServerHolidayLogic::Reset() {
  RedPointLogicBase::Reset();
  data = nullptr;
}

void OpenServerHolidayLogic::Ask() {
  Commands::GetServerOpenTrial(ForThisPlayer<Ptr<SevenDayActivityData>>([this](auto& trial) {
    data = trial;
    Count();
  }));
}

void OpenServerHolidayLogic::Count() {
  constexpr int32_t kFreePack = 901;
  if (!IsOpen() || !data || data->RemainingTime <= 0) return;
  if (auto* bought = data->GiftPackBuy.Find(kFreePack))
    SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_PACK_Finish, CanTakeFreePack(*bought));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_TRAIL_TASK,
                 std::ranges::any_of(data->Task, ActivityTasks::checkTask));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_TRAIL_TARGET, HasTrialTarget(*data));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_EXCHANGE_Available, HasTrialExchange(*data));
}

OpenServerRankLogic::OpenServerRankLogic()
    : EventDotsLogic(Activity::RankRace, {RedPointConst::OpenServer_Rank_Task}) {}

void OpenServerRankLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  AddGlobalEvent(EVENT_ADVANCED_LEVEL_CHANGE, [this] { Count(); });
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_OPENSERVER_RANK_DATA_REFRESH,
                 [this](const Ptr<AdventureLevelActivityRankData>& ranking) {
                   if (!ranking) return Refresh();
                   data = ranking;
                   Count();
                 });
}

void OpenServerRankLogic::Reset() {
  RedPointLogicBase::Reset();
  data = nullptr;
}

void OpenServerRankLogic::Ask() {
  auto onRanking = ForThisPlayer<Ptr<AdventureLevelActivityRankData>>([this](auto& ranking) {
    data = ranking;
    Count();
  });
  Commands::GetRankMissionLevelData(onRanking);
}

void OpenServerRankLogic::Count() {
  if (!IsOpen() || !data || data->RemainingTime <= 0 || data->Task.IsNone()) return;
  SetRedPointNum(RedPointConst::OpenServer_Rank_Task,
                 std::ranges::any_of(data->Task, ActivityTasks::checkTask));
}

GenieTheaterLogic::GenieTheaterLogic()
    : EventDotsLogic(
          Activity::Theater,
          {RedPointConst::OpenServer_Genie_Task, RedPointConst::OpenServer_Genie_Threater,
           RedPointConst::OpenServer_Genie_Recharge, RedPointConst::OpenServer_Genie_Pack}) {}

void GenieTheaterLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  AddPropsEvent(Props::TheatreTicket, [this] { CountTickets(); });
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_GENIE_THREATER_DATA_REFRESH, [this] {
    data = Player().talentTheaterData;
    Count();
  });
}

void GenieTheaterLogic::Reset() {
  RedPointLogicBase::Reset();
  data = nullptr;
}

void GenieTheaterLogic::Ask() {
  CountTickets();
  Commands::GetGenieTheaterData();
}

void GenieTheaterLogic::CountTickets() {
  SetRedPointNum(RedPointConst::OpenServer_Genie_Threater,
                 IsOpen() && GetPropsCount(Props::TheatreTicket) > 0);
}

void GenieTheaterLogic::Count() {
  constexpr int32_t kFreePack = 1101;
  if (!IsOpen() || !data) return;
  if (auto pack = FirstWith(&TalentPickData::Id, kFreePack, data->PackList))
    SetRedPointNum(RedPointConst::OpenServer_Genie_Pack, CanTakeFreePack(pack->Num));
  auto canClaim = [](auto& task) {
    return !task->IsGetReward &&
           ActivityTasks::GetIsComplete(Lookup<ActivityTaskConfig>(task->Id), task->StartCounter);
  };
  SetRedPointNum(RedPointConst::OpenServer_Genie_Task, std::ranges::any_of(data->Task, canClaim));
}

void DragonExploringLogic::InitEvents() {
  AddPropsEvent(Props::WishToken, CountWishes);
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, ClearIfClosed);
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, [] {
    ClearIfClosed();
    if (!CanEnter(Activity::WishTree)) return;
    CountWishes();
    if (!IsValleyOpen()) return;
    // An open window stays in its own version, also when that has just ended.
    if (!UIManager::Instance().Find("DragonExploringUIContext")) Valley::EnterRunningVersion();
    Commands::GetDragonExploring();
  });
  AddGlobalEvent(EVENT_DRAGONEXPLORING_DATA, [this] {
    data = Player().dragonExploringData;
    Count();
  });
  AddGlobalEvent(EVENT_VALLEY_INCOME_TAKEN,
                 [] { SetRedPointNum(RedPointConst::OpenServer_Dragon_Place_Get, 0); });
}

void DragonExploringLogic::Reset() {
  RedPointLogicBase::Reset();
  data = nullptr;
}

void DragonExploringLogic::ClearIfClosed() {
  using enum RedPointConst;
  if (!CanEnter(Activity::WishTree))
    for (auto point : {OpenServer_Dragon_Tree_Plant, OpenServer_Dragon_Tree_Plant10})
      SetRedPointNum(point, 0);
  if (!IsValleyOpen())
    for (auto point :
         {OpenServer_Dragon_Place_Get, OpenServer_Dragon_Place_Empty, OpenServer_Dragon_Pack,
          OpenServer_Dragon_Task_Activity, OpenServer_Dragon_Task_Collection})
      SetRedPointNum(point, 0);
}

void DragonExploringLogic::CountWishes() {
  int64_t tokens = CanEnter(Activity::WishTree) ? GetPropsCount(Props::WishToken) : 0;
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Tree_Plant, tokens >= 1);
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Tree_Plant10, tokens >= 10);
}

void DragonExploringLogic::Count() {
  if (!data || !IsValleyOpen()) return;
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Place_Empty, CanPlaceDragon(*data));
  auto& activities = DataManager::Instance().Activities;
  if (activities.contains(Activity::ValleyPacks) || activities.contains(kSecondValley.activity))
    CountPackAndTasks();
}

void DragonExploringLogic::CountPackAndTasks() {
  constexpr int32_t kFreePack = 1001, kSecondFreePack = 3001, kCollectionTask = 3;
  for (auto& pack : data->PackList)
    if (pack->Id == kFreePack || pack->Id == kSecondFreePack)
      SetRedPointNum(RedPointConst::OpenServer_Dragon_Pack, pack->Num == 0);

  bool hasCollection = false, hasOther = false;
  for (auto& task : data->Task) {
    auto& row = Lookup<ActivityTaskConfig>(task->Id);
    if (task->IsGetReward || !ActivityTasks::GetIsComplete(row, task->StartCounter)) continue;
    (row->ActivityType == kCollectionTask ? hasCollection : hasOther) = true;
  }
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Task_Activity, hasOther);
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Task_Collection, hasCollection);
}
