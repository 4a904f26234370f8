#pragma once

#include <algorithm>
#include <cstdint>

// What is left of a quota. Never less than nothing, whatever numbers a server sends.
constexpr int32_t CountLeft(int32_t quota, int32_t used) {
  return int32_t(std::clamp<int64_t>(int64_t(quota) - used, 0, INT32_MAX));
}

// How many more complete a cycle, whether a server counts those of this cycle or all that were
// made.
constexpr int32_t CountToNext(int32_t made, int32_t cycle) {
  return cycle > 0 ? cycle - made % cycle : 0;
}
