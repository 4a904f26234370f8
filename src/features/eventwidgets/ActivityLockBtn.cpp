/*
 * Draws the entrance of one activity from ActivityManager's schedule and decides on a tap whether
 * the player gets in. updateBtn redraws the whole button at the start and on the events registered
 * in OnCreate. TryToEnter looks the activity up anew, and calls ClickListener at once or, for the
 * check-in, after the server has answered.
 */
#include "features/eventwidgets/ActivityLockBtn.h"

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Times.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(ActivityLockBtn)

void ActivityLockBtn::OnCreate() {
  using namespace GameEventDef;
  for (auto event : {EVENT_ACTIVITY_DATA_REFRESH, EVENT_ACTIVITY_ENTRANCE_UPDATE, EVENT_NEW_DAY})
    Events.Register(event, this, [this] { updateBtn(); });
}

void ActivityLockBtn::OnStart() {
  Btn->OnClick([this] { TryToEnter(); });
  updateBtn();
}

void ActivityLockBtn::updateBtn() {
  auto& schedule = ActivityManager::Instance();
  ActivityPhase phase = schedule.PhaseOf(ActivityId);
  // Absent isn't shut: its button shows no lock and can be tapped, and TryToEnter then says that
  // it isn't open yet.
  bool isShut = phase == ActivityPhase::NotStarted || phase == ActivityPhase::Ended;
  // A player below the level sees the lock, but the button still works, so that a tap can name the
  // level needed.
  bool isTooEarly = phase == ActivityPhase::Running && !schedule.CanEnter(ActivityId);
  // Only the check-in can be completed while it runs. Its arrow disappears, yet the tap still goes
  // to the server, whose refusal brings up the toast.
  bool isCompleted = phase == ActivityPhase::Running && !isTooEarly &&
                     ActivityId == Activity::CheckIn && !schedule.HasCheckIn();
  LockObject->SetActive(isShut || isTooEarly);
  Arrow->SetActive(!isCompleted);
  Btn->SetInteractable(!isShut);
  if (phase == ActivityPhase::Absent) {
    OpenTimeText->SetText(Localize("Common/not_open_yet"));
  } else if (phase == ActivityPhase::NotStarted) {
    // An activity that has a phase other than Absent is taken to be in the list, here and for the
    // level below.
    int64_t seconds = schedule.ActivityList().Get(ActivityId)->StartCountdown;
    OpenTimeText->SetText(
        Localize("Common/activity_opens_in", Utils::GetSimpleDataFormat(seconds)));
  } else if (phase == ActivityPhase::Ended) {
    OpenTimeText->SetText(Localize("Common/event_end_des"));
  } else if (isTooEarly) {
    int32_t level = schedule.ActivityList().Get(ActivityId)->LimitLevel;
    OpenTimeText->SetText(Localize("Common/level_unlock", level));
  } else if (isCompleted) {
    OpenTimeText->SetText(Localize("Common/activity_completed"));
  } else {
    OpenTimeText->SetText(Localize("Common/activity_running"));
  }
}

void ActivityLockBtn::TryToEnter() {
  auto activity = ActivityManager::Instance().ActivityList().Get(ActivityId);
  if (!activity) return Toast::Show("Common/not_open_yet");
  if (Player().GameData->Level < activity->LimitLevel)
    return Toast::Show("Common/level_unlock", activity->LimitLevel);

  auto enter = [this] {
    if (ClickListener) ClickListener();
  };
  if (ActivityId != Activity::CheckIn) return enter();
  // The server refuses the status once every day's reward has been claimed.
  auto onError = [](int32_t code, const std::string& message) {
    // A refusal gets its own wording; other errors show the message that came with them.
    TcpNetworkClient::IsRefusal(code) ? Toast::Show("Common/check_in_completed")
                                      : Toast::ShowToast(message);
  };
  // The reply can come after the view has closed. `enter` uses this object, so WhileOpen guards
  // both callbacks.
  Commands::Get7thStatus(WhileOpen(enter), WhileOpen(onError));
}
