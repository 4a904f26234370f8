#pragma once

#include <functional>
#include <set>

#include "sandbox/world/Calendar.h"

enum class Activity : int32_t;

namespace Sandbox {

class Player;

// Returns an activity's run that is in progress, or else its next one. Each run has a number of its
// own, greater than that of the one before. ThisSeason and ThisWeek are timetables without a break.
using Timetable = std::function<Period()>;

// The weeks of a season count from 1 to 4. Within a season, weeks that follow each other are one
// run.
Timetable InSeasonWeeks(std::set<int32_t> weeks);
// Each day from OpenTime to OverTime of the activity's row in ActivityConfig.
Timetable AtDailyHours(Activity activity);

struct ActivityOptions {
  int32_t level = 0;  // the least that may enter
  // Runs for a player who is online when a run starts or ends.
  std::function<void(Player&)> onChange = {};
};

// Enters an activity in the schedule that clients get, for as long as the object exists:
//
//   ScheduledActivity theater(Activity::Theater, InSeasonWeeks({2, 4}), {.level = 20});
class ScheduledActivity {
 public:
  ScheduledActivity(Activity activity, Timetable timetable, ActivityOptions options = {});
  ScheduledActivity(const ScheduledActivity&) = delete;
  ~ScheduledActivity();

  const int32_t id;
  const Timetable Run;
  const ActivityOptions options;

  bool IsRunning() const;
  bool IsOpenTo(const Player& player) const;
  void Require(const Player& player) const;  // refuses the request unless it is open to the player

  // For the server: the first at each login, the second at each poll.
  static void PushSchedule(Player& player);
  static void PushScheduleIfChanged(Player& player);
};

}  // namespace Sandbox
