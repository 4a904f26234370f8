#include "engine/base/Calendar.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <ctime>

#include "engine/base/Time.h"

namespace {

int32_t SecondOfDay(DateTime time) { return int32_t(time.seconds - time.Days() * kSecondsOfDay); }

std::chrono::year_month_day Date(DateTime time) {
  return std::chrono::sys_days(std::chrono::days(time.Days()));
}

}  // namespace

int64_t DateTime::Days() const { return seconds / kSecondsOfDay - (seconds % kSecondsOfDay < 0); }
int32_t DateTime::Year() const { return int32_t(Date(*this).year()); }
int32_t DateTime::Month() const { return int32_t(unsigned(Date(*this).month())); }
int32_t DateTime::Day() const { return int32_t(unsigned(Date(*this).day())); }
int32_t DateTime::Hour() const { return SecondOfDay(*this) / 3600; }
int32_t DateTime::Minute() const { return SecondOfDay(*this) / 60 % 60; }
int32_t DateTime::Second() const { return SecondOfDay(*this) % 60; }

DateTime Calendar::Local(int64_t unixSeconds) {
  std::time_t time = unixSeconds;
  std::tm local = {};
  localtime_r(&time, &local);
  return {unixSeconds + local.tm_gmtoff};
}

DateTime Calendar::Now() { return Local(Time::UnixSeconds()); }

int64_t Calendar::UnixTimeOf(DateTime local) {
  constexpr int64_t kLargestOffset = 14 * 3600;
  auto withOffsetAt = [&](int64_t time) { return local.seconds - (Local(time).seconds - time); };
  // They differ if the clock changes around that time.
  int64_t before = withOffsetAt(local.seconds - kLargestOffset);
  int64_t after = withOffsetAt(local.seconds + kLargestOffset);
  return Local(before) == local || Local(after) != local ? before : after;
}

std::string Calendar::Print(DateTime time, std::string_view pattern) {
  std::string text;
  for (size_t at = 0, count; at < pattern.size(); at += count) {
    char letter = pattern[at];
    if (letter == '\\' && at + 1 < pattern.size()) {
      text += pattern[at + 1];
      count = 2;
      continue;
    }
    count = std::min(pattern.find_first_not_of(letter, at), pattern.size()) - at;
    int32_t value;
    switch (letter) {
      case 'y': value = count > 2 ? time.Year() : time.Year() % 100; break;
      case 'M': value = time.Month(); break;
      case 'd': value = time.Day(); break;
      case 'H': value = time.Hour(); break;
      case 'h': value = (time.Hour() + 11) % 12 + 1; break;
      case 'm': value = time.Minute(); break;
      case 's': value = time.Second(); break;
      default: text.append(count, letter); continue;
    }
    text += fmt::format("{:0{}}", value, count);
  }
  return text;
}
