#include "sandbox/world/Activities.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <optional>

#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/Sentence.h"

namespace Sandbox {
namespace {

constexpr int64_t kNoRun = 0;

// What a player's client has been told.
struct SentSchedule {
  FIELDS()
  std::map<int32_t, int64_t> runs;  // by activity: the number of its run in progress
  int64_t nextChange = std::numeric_limits<int64_t>::max();
  std::optional<double> clockOffset;  // none until the first push
};

std::map<int32_t, const ScheduledActivity*>& AllActivities() {
  static std::map<int32_t, const ScheduledActivity*> all;
  return all;
}

SentSchedule& ScheduleSentTo(Player& player) {
  return player.server.Unsaved<SentSchedule>("Schedule " + player.id);
}

// Changes only when the clock is moved or the device has slept.
double ClockOffset() { return double(Time::UnixMilliseconds()) / 1000 - Time::Real(); }

Ptr<ActivityData> DescribeRun(const ScheduledActivity& activity, const Period& run) {
  int64_t now = Time::UnixSeconds();
  return New<ActivityData>(activity.id, run.start, run.end, run.start - now, run.end - now,
                           activity.options.level, run.start <= now);
}

}  // namespace

Timetable InSeasonWeeks(std::set<int32_t> weeks) {
  if (weeks.empty() || *weeks.begin() < 1 || *weeks.rbegin() > kWeeksOfSeason)
    throw std::logic_error("a season has no such weeks");
  return [weeks] {
    auto runsIn = [&](int64_t week) { return weeks.contains(int32_t(week % kWeeksOfSeason) + 1); };
    int64_t first = ThisWeek().number;
    while (!runsIn(first)) ++first;
    while (first % kWeeksOfSeason != 0 && runsIn(first - 1)) --first;
    int64_t after = first + 1;
    while (after % kWeeksOfSeason != 0 && runsIn(after)) ++after;
    return Period{first, WeekNumbered(first).start, WeekNumbered(after).start};
  };
}

Timetable AtDailyHours(Activity activity) {
  return [activity] {
    auto& row = *Lookup<ActivityConfig>(activity);
    auto hoursOf = [&](int64_t day) {
      return Period{day, TimeOnDay(day, row.OpenTime[0], row.OpenTime[1]),
                    TimeOnDay(day, row.OverTime[0], row.OverTime[1])};
    };
    Period today = hoursOf(Today().number);
    return today.SecondsLeft() > 0 ? today : hoursOf(today.number + 1);
  };
}

ScheduledActivity::ScheduledActivity(Activity activity, Timetable timetable,
                                     ActivityOptions options)
    : id(int32_t(activity)), Run(std::move(timetable)), options(std::move(options)) {
  if (!AllActivities().emplace(id, this).second)
    throw std::logic_error("two activities have the id " + std::to_string(id));
}

ScheduledActivity::~ScheduledActivity() { AllActivities().erase(id); }

bool ScheduledActivity::IsRunning() const { return Run().start <= Time::UnixSeconds(); }

bool ScheduledActivity::IsOpenTo(const Player& player) const {
  return IsRunning() && player.data.GameData->Level >= options.level;
}

void ScheduledActivity::Require(const Player& player) const {
  if (!IsRunning()) throw Refusal("This event isn't running");
  if (!IsOpenTo(player)) throw Refusal(Sentence("Reach level {0}", options.level));
}

void ScheduledActivity::PushSchedule(Player& player) {
  auto& sent = ScheduleSentTo(player);
  sent.nextChange = std::numeric_limits<int64_t>::max();
  sent.clockOffset = ClockOffset();
  List<Ptr<ActivityData>> schedule = kEmpty;
  for (auto [id, activity] : AllActivities()) {
    Period run = activity->Run();
    bool isRunning = activity->IsRunning();
    sent.nextChange = std::min(sent.nextChange, isRunning ? run.end : run.start);
    schedule.push_back(DescribeRun(*activity, run));
    sent.runs[id] = isRunning ? run.number : kNoRun;
  }
  player.Push("ActivityEntrances", schedule);
}

void ScheduledActivity::PushScheduleIfChanged(Player& player) {
  auto& sent = ScheduleSentTo(player);
  if (!sent.clockOffset) return;
  bool hasClockMoved = std::abs(ClockOffset() - *sent.clockOffset) > 0.9;
  if (!hasClockMoved && Time::UnixSeconds() < sent.nextChange) return;

  auto runsBefore = sent.runs;
  PushSchedule(player);
  for (auto [id, activity] : AllActivities()) {
    int64_t before = runsBefore[id], now = sent.runs.contains(id) ? sent.runs[id] : kNoRun;
    if (before == now) continue;
    if (before != kNoRun) player.Push("ActivityEnd", id);
    if (now != kNoRun) player.Push("ActivityStart", id);
    if (activity->options.onChange) activity->options.onChange(player);
  }
}

}  // namespace Sandbox
