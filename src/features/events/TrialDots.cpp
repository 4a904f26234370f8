/*
 * Lights the four dots of the trial: free pack, tasks, targets and exchange. They are all judged
 * in Count from one record in data, which comes either from this class's own request or from the
 * event that the trial's screen raises. Changes in tokens or counters judge the same record again
 * without a new request.
 */
#include <algorithm>

#include "features/events/SevenDayActivityUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/ActivityTasks.h"
#include "progress/redpoints/EventDotsLogic.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

bool HasTrialTarget(const SevenDayActivityData& trial) {
  constexpr size_t kTargetsShown = 5;
  auto& rows = ConfigManager::Instance().GetList<TrialTargetConfig>();
  // Looks at no more than the first five targets, and the smaller bound keeps the index valid when
  // the config has fewer.
  for (size_t i = 0; i < std::min(rows.size(), kTargetsShown); ++i)
    if (CanClaimTrialTarget(*rows[i], trial.TargetProgress, trial.TargetReward)) return true;
  return false;
}

bool HasTrialExchange(const SevenDayActivityData& trial) {
  // Only rows listed in the record are considered, and an id without a config row is passed over.
  // With a limit of 3 and a cost of 50, two exchanges made and 50 tokens light the dot; a third
  // exchange rules the row out.
  return std::ranges::any_of(trial.Exchanges, [](auto& bought) {
    auto& row = Lookup<ShopConfig>(bought.first);
    return row && bought.second < row->LimitCount &&
           Player().GetPropsCount(Props::FestivalToken) >= row->BuyCostCount;
  });
}

// The trial of a new server's first days.
class OpenServerHolidayLogic : public EventDotsLogic {
 public:
  OpenServerHolidayLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();

  Ptr<SevenDayActivityData> data;
};

OpenServerHolidayLogic::OpenServerHolidayLogic()
    : EventDotsLogic(Activity::Trial, {RedPointConst::OpenServer_HOLIDAY_PACK_Finish,
                                       RedPointConst::OpenServer_HOLIDAY_TRAIL_TASK,
                                       RedPointConst::OpenServer_HOLIDAY_TRAIL_TARGET,
                                       RedPointConst::OpenServer_HOLIDAY_EXCHANGE_Available}) {}

void OpenServerHolidayLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  // The exchange dot depends on how many tokens the player holds, so it has to be judged again
  // when they change.
  AddPropsEvent(Props::FestivalToken, [this] { Count(); });
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Count(); });
  AddGlobalEvent(EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH,
                 [this](const Ptr<SevenDayActivityData>& trial) {
                   // Purchases raise the event without a record, because the one held here no
                   // longer has the right counts.
                   if (!trial) return Refresh();
                   data = trial;
                   Count();
                 });
}

void OpenServerHolidayLogic::Reset() {
  RedPointLogicBase::Reset();
  // Keeps Count from judging the old record until a new one arrives.
  data = nullptr;
}

void OpenServerHolidayLogic::Ask() {
  // The dots can be set from the record already held, if there is one, while the request is under
  // way.
  Count();
  Commands::GetServerOpenTrial(ForThisPlayer<Ptr<SevenDayActivityData>>([this](auto& trial) {
    data = trial;
    Count();
  }));
}

void OpenServerHolidayLogic::Count() {
  constexpr int32_t kFreePack = 901;
  // A closed, missing or finished trial leaves the dots unchanged here.
  if (!IsOpen() || !data || data->RemainingTime <= 0) return;
  // If the record has no entry for the free pack, its dot keeps its state, while the other three
  // are still set.
  if (auto* bought = data->GiftPackBuy.Find(kFreePack))
    SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_PACK_Finish, CanTakeFreePack(*bought));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_TRAIL_TASK,
                 std::ranges::any_of(data->Task, ActivityTasks::checkTask));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_TRAIL_TARGET, HasTrialTarget(*data));
  SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_EXCHANGE_Available, HasTrialExchange(*data));
}

RED_POINTS(OpenServerHolidayLogic)

}  // namespace
