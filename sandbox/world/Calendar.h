#pragma once

#include <cstdint>

namespace Sandbox {

class Server;

// A day, a week or a season of the server's calendar.
struct Period {
  int64_t number;      // grows by one from each period to the next
  int64_t start, end;  // Unix seconds; the next period starts at `end`

  int64_t SecondsLeft() const;
};

// Whether both are starts of the same run. Another time zone moves a start by up to 26 hours.
bool IsSameStart(int64_t start, int64_t other);

// Days begin at this machine's midnight and weeks on Monday. A season is four such weeks; the first
// one began with the week in which the server opened.
Period Today();
int64_t DayNumber();  // Today().number, without the rest
Period ThisWeek();
Period ThisSeason();
Period ThisMonth();
int32_t DayOfWeek();  // 1 on Monday, 7 on Sunday

// A season begins with each week whose number is a multiple of this.
constexpr int32_t kWeeksOfSeason = 4;
Period WeekNumbered(int64_t number);
// The Unix time at which this machine's clock shows the hour and minute, on the day of that number.
int64_t TimeOnDay(int64_t day, int32_t hour, int32_t minute);

// Brings the seasons in line with the server's opening, after a start and when the date has moved.
void FollowOpening(Server& server);
// Counts the days since the server opened; its first day is 1.
int32_t ServerOpenDay(Server& server);
// Moves the server's opening into the past, unless it is that old already.
void BackdateOpening(Server& server, int32_t openDay);

}  // namespace Sandbox
