#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"

enum class TimeType : int32_t { Today, Yesterday, TwoDayAgo, ThreeDayAgo, UnKnow };

// Times are Unix seconds, as the server sends them; days are those of the device's time zone.
namespace Utils {

// Durations, in seconds.
std::string TimeToString(int64_t seconds);   // "04:05", from an hour on "27:04:05"
std::string GetTimeFormat(int64_t seconds);  // the same, above a day "1d 3h"
// Fills in days, hours and minutes: "{0}d {1}h {2}m".
std::string GetTimeString(int64_t seconds, std::string_view pattern);
// "1 day", then "2 days": a day that has begun counts.
std::string GetSimpleDataFormat(int64_t seconds);

// Formats when a player was last seen, such as "5 min ago". A time of 0 gives "Online".
std::string GetTimeDifference(int64_t time);
TimeType GetTimeType(int64_t time);
// "18:30" for today, else the day in words.
std::string CompareTimestamps(int64_t time);

std::string DayText(DateTime time);          // "3 Mar"
std::string DateText(DateTime time);         // "3 Mar 2026"
std::string DayAndClockText(DateTime time);  // "3 Mar, 18:30"
// "3 Mar, 18:30 – 20:30"; the second date only where it is another.
std::string DayAndClockText(DateTime from, DateTime to);

inline DateTime ConvertToDateTime(int64_t time) { return Calendar::Local(time); }
inline std::string GetTimeStringWithFormat(DateTime time, std::string_view pattern) {
  return Calendar::Print(time, pattern);
}
inline std::string GetTimeStringWithFormat(int64_t time, std::string_view pattern) {
  return Calendar::Print(Calendar::Local(time), pattern);
}
// Reads the clock as if it showed UTC.
inline int64_t GetLongTimeStampUTC(DateTime time) { return time.seconds; }
inline int64_t GetTimeMillisecond() { return Time::UnixMilliseconds(); }

// Returns whether at least `days` midnights have passed since the time.
bool IsNextDay(int64_t time, int32_t days);
int64_t GetDaysInterval(int64_t time);
int64_t GetNowTimeTill2400();
// Both are hour and minute of one day; a span doesn't reach over midnight. During the hour in which
// it begins, its end is ignored.
bool checkNowInBetween(std::array<int32_t, 2> begin, std::array<int32_t, 2> end);

}  // namespace Utils
