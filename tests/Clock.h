#pragma once

#include <cstdint>

#include "engine/base/Time.h"

// Moves the date without a frame, for a test that runs no script.
inline void SkipSeconds(int64_t seconds) {
  Time::SetUnixMilliseconds(Time::UnixMilliseconds() + seconds * 1000);
}
