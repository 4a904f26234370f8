#include "data/ActivityManager.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "data/Editing.h"
#include "data/Hooks.h"
#include "data/SettingDataManager.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Times.h"
#include "net/RequestManager.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "records/Settings.h"

namespace {

// Returns whether the activity has just started or ended.
bool CountOneSecond(ActivityData& activity) {
  bool isWaiting = activity.StartCountdown > 0, isOver = activity.EndCountdown <= 0;
  if (!isOver) --activity.EndCountdown;
  if (isWaiting) return --activity.StartCountdown == 0;
  return !isOver && activity.EndCountdown == 0;
}

// Counts in real time, which goes on while a video pauses the game. Each tick is due a second after
// the last one was due, so late frames don't add up over the hours.
Routine CountScheduleDown() {
  for (double due = Time::Real() + 1;; due += 1) {
    co_await RealSeconds(due - Time::Real());
    auto& activities = DataManager::Instance().Activities;
    std::vector<Activity> known;
    for (auto& [activity, record] : activities) known.push_back(activity);
    for (Activity activity : known) {
      auto record = activities.Get(activity);
      if (!record || !CountOneSecond(*record)) continue;
      Events.Raise(GameEventDef::EVENT_ACTIVITY_ENTRANCE_UPDATE);
      DataHooks::OutdatePages();
    }
  }
}

void StoreCheckInDoneUntil(int64_t time) {
  SettingDataManager::Change(
      [time](GameSettingData& settings) { settings.CheckInDoneUntil = time; });
  Events.Raise(GameEventDef::EVENT_ACTIVITY_ENTRANCE_UPDATE);
}

}  // namespace

const Map<Activity, Ptr<ActivityData>>& ActivityManager::ActivityList() const {
  return DataManager::Instance().Activities;
}

ActivityPhase ActivityManager::PhaseOf(Activity activity) const {
  auto record = ActivityList().Get(activity);
  if (!record) return ActivityPhase::Absent;
  if (record->StartCountdown > 0) return ActivityPhase::NotStarted;
  return record->EndCountdown > 0 ? ActivityPhase::Running : ActivityPhase::Ended;
}

Activity ActivityManager::CurrentOf(std::initializer_list<Activity> activities) const {
  Ptr<ActivityData> soonest;
  for (Activity each : activities) {
    if (PhaseOf(each) == ActivityPhase::Running) return each;
    if (PhaseOf(each) != ActivityPhase::NotStarted) continue;
    auto coming = ActivityList().Get(each);
    if (!soonest || coming->StartCountdown < soonest->StartCountdown) soonest = coming;
  }
  return soonest ? Activity(soonest->Id) : *activities.begin();
}

bool ActivityManager::CanEnter(Activity activity) const {
  return PhaseOf(activity) == ActivityPhase::Running &&
         Player().GameData->Level >= ActivityList().Get(activity)->LimitLevel;
}

void ActivityManager::FollowLevel(int32_t levelBefore) const {
  auto isNew = [&](auto& entry) {
    return entry.second->LimitLevel > levelBefore && CanEnter(entry.first);
  };
  if (std::ranges::any_of(ActivityList(), isNew)) AnnounceChange(&RoleState::Activities);
}

bool ActivityManager::HasCheckIn() const {
  return CanEnter(Activity::CheckIn) && Time::UnixSeconds() >= Settings().CheckInDoneUntil;
}

void ActivityManager::FinishCheckIn() {
  if (HasCheckIn()) StoreCheckInDoneUntil(Time::UnixSeconds() + Utils::GetNowTimeTill2400());
}

void ActivityManager::ReopenCheckIn() {
  if (Settings().CheckInDoneUntil > Time::UnixSeconds()) StoreCheckInDoneUntil(0);
}

void ActivityManager::SetActivityDictionary(const Ptr<ActivityData>& data) {
  EditState().Activities[Activity(data->Id)] = data;
}

void ActivityManager::StartCountDown() {
  if (std::exchange(started, true)) return;
  Log::Debug("The activity countdown has started");
  RequestManager::Instance().Start(CountScheduleDown());
}

void ActivityManager::ActivityStart(int32_t id) {
  Events.Raise(GameEventDef::DAILY_REWARD_BONUS_ACTIVITY_START, id);
}

void ActivityManager::ActivityEnd(int32_t id) {
  Events.Raise(GameEventDef::DAILY_REWARD_BONUS_ACTIVITY_END, id);
}
