/*
 * Puts durations and points in time into words, and compares times with the clock. Durations are
 * split by integer division. Points in time are judged either by the seconds that have passed or
 * by calendar days of the local clock, and the two can differ around midnight.
 */
#include "foundation/utils/Times.h"

#include <cstdlib>

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "foundation/utils/Localize.h"

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute;

// Counts midnights, not spans of 24 hours: at 00:01 a time two minutes ago gives 1. A time on a
// coming day gives a negative number.
int64_t DaysSince(int64_t time) { return Calendar::Now().Days() - Calendar::Local(time).Days(); }

}  // namespace

std::string Utils::TimeToString(int64_t seconds) {
  if (seconds < kHour) return Format("{0:D2}:{1:D2}", seconds / kMinute, seconds % kMinute);
  return Format("{0:D2}:{1:D2}:{2:D2}", seconds / kHour, seconds % kHour / kMinute,
                seconds % kMinute);
}

std::string Utils::GetTimeFormat(int64_t seconds) {
  if (seconds <= kSecondsOfDay) return TimeToString(seconds);
  // Less than an hour beyond whole days isn't worth a pattern with hours: 88000 seconds use
  // "time_days", 90000 use "time_days_hours".
  bool isWholeDays = seconds % kSecondsOfDay < kHour;
  return GetTimeString(seconds,
                       Texts::Get("Common", isWholeDays ? "time_days" : "time_days_hours"));
}

std::string Utils::GetTimeString(int64_t seconds, std::string_view pattern) {
  return Format(pattern, seconds / kSecondsOfDay, seconds % kSecondsOfDay / kHour,
                seconds % kHour / kMinute);
}

std::string Utils::GetSimpleDataFormat(int64_t seconds) {
  if (seconds <= kSecondsOfDay) return Localize("Common/activity_one_day");
  return Localize("Common/activity_days", seconds / kSecondsOfDay + 1);
}

std::string Utils::GetTimeDifference(int64_t time) {
  if (time < 1) return Localize("LastSeen/online");
  // A time ahead of the clock makes this negative, which passes all the limits below and ends as
  // "moments".
  int64_t passed = Time::UnixSeconds() - time;
  if (passed >= kSecondsOfDay) return Localize("LastSeen/days", passed / kSecondsOfDay);
  if (passed >= kHour) return Localize("LastSeen/hours", passed / kHour);
  if (passed >= kMinute) return Localize("LastSeen/minutes", passed / kMinute);
  return Localize("LastSeen/moments");
}

TimeType Utils::GetTimeType(int64_t time) {
  int64_t days = DaysSince(time);
  // The first four values of TimeType have to stay in this order, as the number of days becomes
  // the value. From three days on it is ThreeDayAgo.
  return days < 0 ? TimeType::UnKnow : TimeType(std::min<int64_t>(days, 3));
}

std::string Utils::CompareTimestamps(int64_t time) {
  switch (GetTimeType(time)) {
    case TimeType::Today: return GetTimeStringWithFormat(time, "HH:mm");
    case TimeType::Yesterday: return Localize("LastSeen/yesterday");
    case TimeType::TwoDayAgo: return Localize("LastSeen/two_days_ago");
    case TimeType::ThreeDayAgo: return Localize("LastSeen/three_days_ago");
    default: return "";
  }
}

std::string Utils::DayText(DateTime time) {
  std::string months = Localize("Numbers/months");
  // The names of all months are one text, separated by "|". Months count from 1, and at() throws
  // if there are too few names.
  return Localize("Numbers/day", time.Day(), Utf8::Split(months, '|').at(size_t(time.Month() - 1)));
}

std::string Utils::DateText(DateTime time) {
  return Localize("Numbers/date", DayText(time), time.Year());
}

std::string Utils::DayAndClockText(DateTime time) {
  return Localize("Numbers/day_and_clock", DayText(time), Calendar::Print(time, "HH:mm"));
}

std::string Utils::DayAndClockText(DateTime from, DateTime to) {
  return DayAndClockText(from) + " – " +
         (from.Days() == to.Days() ? Calendar::Print(to, "HH:mm") : DayAndClockText(to));
}

bool Utils::IsNextDay(int64_t time, int32_t days) { return DaysSince(time) >= days; }
int64_t Utils::GetDaysInterval(int64_t time) { return std::abs(DaysSince(time)); }

int64_t Utils::GetNowTimeTill2400() {
  // This midnight is on the local clock, so it must become Unix time before the current Unix time
  // is subtracted.
  DateTime midnight{(Calendar::Now().Days() + 1) * kSecondsOfDay};
  return Calendar::UnixTimeOf(midnight) - Time::UnixSeconds();
}

bool Utils::checkNowInBetween(std::array<int32_t, 2> begin, std::array<int32_t, 2> end) {
  DateTime now = Calendar::Now();
  if (now.Hour() < begin[0]) return false;
  // The end is exclusive. From 18:30 to 20:00, 18:45 is decided here, 19:10 by the hour alone, and
  // 20:00 is outside because its minute isn't below 0.
  if (now.Hour() == begin[0]) return now.Minute() >= begin[1];
  if (now.Hour() == end[0]) return now.Minute() < end[1];
  return now.Hour() < end[0];
}
