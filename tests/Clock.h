#pragma once

#include <cstdint>
#include <cstdlib>
#include <ctime>

#include "engine/base/Time.h"

// Moves the date without a frame, for a test that runs no script.
inline void SkipSeconds(int64_t seconds) {
  Time::SetUnixMilliseconds(Time::UnixMilliseconds() + seconds * 1000);
}

// Until the next test, which begins in UTC.
inline void ChooseTimeZone(const char* name) {
  setenv("TZ", name, 1);
  tzset();
}
