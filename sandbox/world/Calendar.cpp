#include "sandbox/world/Calendar.h"

#include <algorithm>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "sandbox/Server.h"

namespace Sandbox {
namespace {

constexpr int64_t kDaySeconds = 86400;
constexpr int64_t kDaysAfterMonday = 3;  // 1970-01-01 was a Thursday

struct Opening {
  int64_t Day = 0;
  FIELDS(Day)
};

int64_t& OpeningDay(Server& server) {
  int64_t& day = server.Shared<Opening>("Opening").Day;
  if (day == 0 || day > Today().number + 1) day = Today().number;
  return day;
}

// The zone's offset is asked twice, because summer time may start or end near that time.
int64_t UnixTimeOf(int64_t localSeconds) {
  auto offsetAt = [](int64_t time) { return Calendar::Local(time).seconds - time; };
  return localSeconds - offsetAt(localSeconds - offsetAt(localSeconds));
}

Period PeriodNumbered(int64_t number, int64_t days) {
  return {number, TimeOnDay(number * days, 0, 0), TimeOnDay((number + 1) * days, 0, 0)};
}

Period CurrentPeriod(int64_t days) {
  return PeriodNumbered((Calendar::Now().Days() + kDaysAfterMonday) / days, days);
}

}  // namespace

int64_t Period::SecondsLeft() const { return std::max<int64_t>(0, end - Time::UnixSeconds()); }

Period Today() { return CurrentPeriod(1); }
Period ThisWeek() { return CurrentPeriod(7); }
Period ThisSeason() { return CurrentPeriod(7 * kWeeksOfSeason); }
int32_t DayOfWeek() { return int32_t(Today().number % 7) + 1; }

Period ThisMonth() {
  auto firstOfMonth = [](int64_t day) { return day - DateTime{day * kDaySeconds}.Day() + 1; };
  DateTime now = Calendar::Now();
  int64_t first = firstOfMonth(now.Days()), next = firstOfMonth(first + 31);
  return {now.Year() * 12 + now.Month(), UnixTimeOf(first * kDaySeconds),
          UnixTimeOf(next * kDaySeconds)};
}

Period WeekNumbered(int64_t number) { return PeriodNumbered(number, 7); }

int64_t TimeOnDay(int64_t day, int32_t hour, int32_t minute) {
  return UnixTimeOf((day - kDaysAfterMonday) * kDaySeconds + hour * 3600 + minute * 60);
}

int32_t ServerOpenDay(Server& server) {
  return int32_t(std::max<int64_t>(0, Today().number - OpeningDay(server))) + 1;
}

void BackdateOpening(Server& server, int32_t openDay) {
  int64_t& day = OpeningDay(server);
  day = std::min(day, Today().number - openDay + 1);
}

}  // namespace Sandbox
