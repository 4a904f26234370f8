/*
 * Wires each button of the hub to the screen that it opens, and keeps longgu and leichong, which
 * each stand for one of two activities, on the one that the schedule gives as current. That choice
 * is made on start and again at both activity events, so a change reaches the buttons while the
 * hub is open.
 */
#include "features/events/ActivityMainUIView.h"

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "features/events/AdventureRankUIView.h"
#include "features/events/SevenDayActivityUIView.h"
#include "features/events/SevenDaysCheckinUIView.h"
#include "features/passes/BusinessRechargeUIView.h"
#include "features/theater/TalentActivityMainUIView.h"
#include "features/valley/DragonExploringUIView.h"
#include "foundation/GameEventDef.h"
#include "records/growth/DragonValley.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(ActivityMainUI)

namespace {

// The values are captured by copy, so the opener can run long after OnStart and its locals are
// gone.
template <class Screen, class... Values>
std::function<void()> OpenerOf(Values... values) {
  return [values...] { UIManager::Instance().Open<Screen>(values...); };
}

}  // namespace

void ActivityMainUIView::OnStart() {
  using namespace GameEventDef;
  const std::string firstPage = "0";
  Jinling->ClickListener = OpenerOf<TalentActivityMainUIContext>(firstPage);
  leichong->ClickListener = TrainingRoomBtnClick;
  longgu->ClickListener = OpenerOf<DragonExploringUIContext>(firstPage);
  kaifu->ClickListener = OpenerOf<SevenDayActivityUIContext>();
  qiandao->ClickListener = OpenerOf<SevenDaysCheckinUIContext>();
  chongbang->ClickListener = OpenerOf<AdventureRankUIContext>();
  for (auto event : {EVENT_ACTIVITY_DATA_REFRESH, EVENT_ACTIVITY_ENTRANCE_UPDATE})
    AddGlobalEvent(event, [this] { FollowSchedule(); });
  FollowSchedule();
}

// The id is replaced before updateBtn, so that the button is updated for the new activity.
void ActivityMainUIView::FollowSchedule() {
  auto& schedule = ActivityManager::Instance();
  longgu->ActivityId = schedule.CurrentOf({kFirstValley.activity, kSecondValley.activity});
  longgu->updateBtn();
  leichong->ActivityId = schedule.CurrentOf({Activity::TopUpLadder, Activity::DailyLadder});
  leichong->updateBtn();
}

// The switch is read at each tap; while it is off, a toast takes the place of the screen.
void ActivityMainUIView::TrainingRoomBtnClick() {
  if (!DataManager::Instance().ShowPurchaseEntrance) return Toast::Show("Common/not_open_yet");
  UIManager::Instance().Open<BusinessRechargeUIContext>();
}
