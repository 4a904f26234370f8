#include "sandbox/world/Calendar.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "sandbox/Server.h"

namespace Sandbox {
namespace {

constexpr int64_t kDaysAfterMonday = 3;  // 1970-01-01 was a Thursday

struct Opening {
  int64_t Day = 0;
  int64_t DayAhead = 0;  // the one before it, which lay ahead
  FIELDS(Day, DayAhead)
};

// What is added to the number of a week, so that a season begins with the server's first one.
int64_t addedWeeks = 0;
const Lasting lastingWeeks{addedWeeks};

void BeginSeasonsInWeekOf(int64_t day) {
  addedWeeks = (kWeeksOfSeason - day / 7 % kWeeksOfSeason) % kWeeksOfSeason;
}

// An opening that lies ahead is replaced. If it was the present date that was wrong, it soon lies
// in the past again, and counts as before.
int64_t& OpeningDay(Server& server) {
  constexpr int64_t kDaysToReturn = 28;
  auto& [day, dayAhead] = server.Shared<Opening>("Opening");
  int64_t before = day, today = Today().number;
  if (dayAhead > 0 && dayAhead <= today + 1) day = std::exchange(dayAhead, 0);
  if (day == 0 || day > today + 1) {
    dayAhead = std::max(day, dayAhead);
    day = today;
  }
  if (today > day + kDaysToReturn) dayAhead = 0;
  if (day != before) BeginSeasonsInWeekOf(day);
  return day;
}

Period PeriodOfWeeks(int64_t number, int64_t weeks) {
  auto startOf = [&](int64_t period) { return TimeOnDay((period * weeks - addedWeeks) * 7, 0, 0); };
  return {number, startOf(number), startOf(number + 1)};
}

int64_t ThisWeeksNumber() { return Today().number / 7 + addedWeeks; }

}  // namespace

int64_t Period::SecondsLeft() const { return std::max<int64_t>(0, end - Time::UnixSeconds()); }

bool IsSameStart(int64_t start, int64_t other) {
  return std::abs(start - other) < 2 * kSecondsOfDay;
}

int64_t DayNumber() { return Calendar::Now().Days() + kDaysAfterMonday; }

Period Today() {
  int64_t day = DayNumber();
  return {day, TimeOnDay(day, 0, 0), TimeOnDay(day + 1, 0, 0)};
}
Period ThisWeek() { return WeekNumbered(ThisWeeksNumber()); }
Period ThisSeason() { return PeriodOfWeeks(ThisWeeksNumber() / kWeeksOfSeason, kWeeksOfSeason); }
int32_t DayOfWeek() { return int32_t(Today().number % 7) + 1; }

Period ThisMonth() {
  auto firstOfMonth = [](int64_t day) { return day - DateTime{day * kSecondsOfDay}.Day() + 1; };
  DateTime now = Calendar::Now();
  int64_t first = firstOfMonth(now.Days()), next = firstOfMonth(first + 31);
  return {now.Year() * 12 + now.Month(), Calendar::UnixTimeOf({first * kSecondsOfDay}),
          Calendar::UnixTimeOf({next * kSecondsOfDay})};
}

Period WeekNumbered(int64_t number) { return PeriodOfWeeks(number, 1); }

int64_t TimeOnDay(int64_t day, int32_t hour, int32_t minute) {
  int64_t midnight = (day - kDaysAfterMonday) * kSecondsOfDay;
  return Calendar::UnixTimeOf({midnight + hour * 3600 + minute * 60});
}

void FollowOpening(Server& server) {
  bool isOpen = server.Shared<Opening>("Opening").Day > 0;
  BeginSeasonsInWeekOf(isOpen ? OpeningDay(server) : Today().number);
}

int32_t ServerOpenDay(Server& server) {
  return int32_t(std::max<int64_t>(0, Today().number - OpeningDay(server))) + 1;
}

void BackdateOpening(Server& server, int32_t openDay) {
  int64_t& day = OpeningDay(server);
  day = std::min(day, Today().number - openDay + 1);
  BeginSeasonsInWeekOf(day);
}

}  // namespace Sandbox
