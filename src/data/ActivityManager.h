#pragma once

#include <initializer_list>

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

enum class Activity : int32_t;
struct ActivityData;

enum class ActivityPhase { Absent, NotStarted, Running, Ended };

// The schedule of time-limited activities. The server pushes it, and it is counted down here.
class ActivityManager : public Singleton<ActivityManager> {
 public:
  // Records are added and replaced; only a change of server removes them.
  const Map<Activity, Ptr<ActivityData>>& ActivityList() const;
  ActivityPhase PhaseOf(Activity activity) const;
  // Of activities that take turns, returns the one that runs, or else the next. The next run of one
  // may be announced while another runs.
  Activity CurrentOf(std::initializer_list<Activity> activities) const;
  // Returns whether the activity runs and the player's level admits them.
  bool CanEnter(Activity activity) const;
  // Refreshes the schedule if the player's new level admits them to an activity that runs already.
  void FollowLevel(int32_t levelBefore) const;
  // Returns false below the check-in's level, and once all its days are known to have been claimed.
  // The server refuses to tell its state then.
  bool HasCheckIn() const;
  // All days have been claimed. That holds until midnight, when the next check-in may begin.
  void FinishCheckIn();
  // A reward is left after all, because the server had refused the state for another reason.
  void ReopenCheckIn();

  void SetActivityDictionary(const Ptr<ActivityData>& data);
  // The first call starts a countdown that runs until the application ends.
  void StartCountDown();
  void ActivityStart(int32_t id);
  void ActivityEnd(int32_t id);

 private:
  friend class Singleton<ActivityManager>;
  ActivityManager() = default;

  bool started = false;
};
