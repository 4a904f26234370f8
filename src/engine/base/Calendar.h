#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

constexpr int64_t kSecondsOfDay = 86'400;

// A local date and time, in seconds since 1970-01-01 00:00 local time. Adding kSecondsOfDay
// gives the same time on the next day.
struct DateTime {
  int64_t seconds = 0;

  int64_t Days() const;  // since 1970-01-01: equal for times of the same date
  int32_t Year() const;
  int32_t Month() const;  // from 1
  int32_t Day() const;    // from 1
  int32_t Hour() const;
  int32_t Minute() const;
  int32_t Second() const;
  auto operator<=>(const DateTime&) const = default;
};

namespace Calendar {

// In the time zone of the device.
DateTime Local(int64_t unixSeconds);
DateTime Now();
// The Unix time at which the clock of the device first shows that time. If summer time skips
// midnight, the day begins at the moment of the change.
int64_t UnixTimeOf(DateTime local);

// yyyy yy MM M dd d HH H hh h (12 hours) mm m ss s; anything else stays, "\" before a letter too.
std::string Print(DateTime time, std::string_view pattern);

}  // namespace Calendar
