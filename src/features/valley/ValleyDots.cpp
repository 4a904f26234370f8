/*
 * Keeps the red dots of the wish tree and the dragon valley in step with the player's data. Init
 * puts out the dots of closed activities, counts the wishes and, if a valley is open, asks the
 * server for its state. The reply comes back as EVENT_DRAGONEXPLORING_DATA, whose handler stores
 * the record in `data`; until then Count returns early. Later changes of items, counters and
 * activities run the same counting methods again, so these must cope with a closed activity.
 */
#include "data/ActivityManager.h"
#include "data/replies/DragonValley.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/DragonValley.h"
#include "progress/redpoints/ActivityTasks.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonValley.h"
#include "ui/UIManager.h"

using namespace GameEventDef;

namespace {

bool CanEnter(Activity activity) { return ActivityManager::Instance().CanEnter(activity); }

bool IsValleyOpen() { return CanEnter(kFirstValley.activity) || CanEnter(kSecondValley.activity); }

// Goes through the nests by area row id and position from 0. The first usable one ends the search,
// as the dot needs just a yes or no.
bool CanUseAnyNest(const DragonExploringData& valley) {
  for (auto& [areaRowId, nests] : valley.DragonMap)
    for (int32_t pos = 0; pos < int32_t(nests.size()); ++pos)
      if (Valley::CanUseNest(valley, areaRowId, pos)) return true;
  return false;
}

// The valley's wish tree, the places for dragons, its pack and its tasks.
class DragonExploringLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void Reset() override;
  void Count();
  void CountPackAndTasks();
  static void CountWishes();
  static void ClearIfClosed();
  static void ClearWithoutIncome();

  Ptr<DragonExploringData> data;
};

void DragonExploringLogic::Init() {
  ClearIfClosed();
  if (!CanEnter(Activity::WishTree)) return;
  CountWishes();
  // The tree can be open while both versions of the valley are closed, so the wishes are counted
  // before this check.
  if (!IsValleyOpen()) return;
  // An open window stays in its own version, also when that has just ended.
  if (!UIManager::Instance().Find("DragonExploringUIContext")) Valley::EnterRunningVersion();
  Count();
  Commands::GetDragonExploring();
}

void DragonExploringLogic::InitEvents() {
  AddPropsEvent(Props::WishToken, CountWishes);
  AddPropsEvent(Valley::KeyItem(), [this] { Count(); });
  for (auto event : {EVENT_COUNTER_UPDATE, EVENT_DRAGON_MAIN_VIEW_REFRESH})
    AddGlobalEvent(event, [this] { Count(); });
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, ClearIfClosed);
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  AddGlobalEvent(EVENT_DRAGONEXPLORING_DATA, [this] {
    // Count reads `data`, so the new record has to be stored first. ClearWithoutIncome reads the
    // player's record directly.
    data = Player().dragonExploringData;
    Count();
    ClearWithoutIncome();
  });
  AddGlobalEvent(EVENT_DRAGONEXPLORING_INCOME, ClearWithoutIncome);
  AddGlobalEvent(EVENT_VALLEY_INCOME_TAKEN,
                 [] { SetRedPointNum(RedPointConst::OpenServer_Dragon_Place_Get, 0); });
}

void DragonExploringLogic::Reset() {
  RedPointLogicBase::Reset();
  // Otherwise Count would go on judging nests and tasks by the record from before the reset.
  data = nullptr;
}

void DragonExploringLogic::ClearIfClosed() {
  using enum RedPointConst;
  // The tree and the valley open and close independently, so each group of dots has its own check.
  if (!CanEnter(Activity::WishTree))
    for (auto point : {OpenServer_Dragon_Tree_Plant, OpenServer_Dragon_Tree_Plant10})
      SetRedPointNum(point, 0);
  if (!IsValleyOpen())
    for (auto point :
         {OpenServer_Dragon_Place_Get, OpenServer_Dragon_Place_Empty, OpenServer_Dragon_Pack,
          OpenServer_Dragon_Task_Activity, OpenServer_Dragon_Task_Collection})
      SetRedPointNum(point, 0);
}

// The server only lights this dot, so one from an earlier week would stay.
void DragonExploringLogic::ClearWithoutIncome() {
  // Without a record the income is unknown, and the dot stays as it is.
  if (auto& valley = Player().dragonExploringData; valley && valley->Income < 1)
    SetRedPointNum(RedPointConst::OpenServer_Dragon_Place_Get, 0);
}

void DragonExploringLogic::CountWishes() {
  // A closed tree counts as no tokens, which puts out both dots. With 12 tokens both light up,
  // with 9 just the one for a single wish.
  int64_t tokens = CanEnter(Activity::WishTree) ? GetPropsCount(Props::WishToken) : 0;
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Tree_Plant, tokens >= 1);
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Tree_Plant10, tokens >= 10);
}

void DragonExploringLogic::Count() {
  if (!data || !IsValleyOpen()) return;
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Place_Empty, CanUseAnyNest(*data));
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
  // A task counts if it is complete but not yet claimed. Those of type 3 light the collection dot,
  // those of other types the activity dot. Both dots are set after the loop, so they go out once
  // nothing is left to claim.
  for (auto& task : data->Task) {
    auto& row = Lookup<ActivityTaskConfig>(task->Id);
    if (task->IsGetReward || !ActivityTasks::GetIsComplete(row, task->StartCounter)) continue;
    (row->ActivityType == kCollectionTask ? hasCollection : hasOther) = true;
  }
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Task_Activity, hasOther);
  SetRedPointNum(RedPointConst::OpenServer_Dragon_Task_Collection, hasCollection);
}

RED_POINTS(DragonExploringLogic)

}  // namespace
