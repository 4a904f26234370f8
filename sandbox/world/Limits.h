#pragma once

#include <cstdint>

#include "sandbox/Reply.h"
#include "sandbox/world/Calendar.h"

namespace Sandbox {

// Whether a stored day of the past lies more than a day ahead, because the clock was wrong when it
// was stored. It then counts as none: what waits for its end would wait for years.
inline bool LiesAhead(int64_t day) { return day > Today().number + 1; }

// Starts a record afresh unless its `stamp` holds the number of the present day, week or season.
template <class Record>
Record& RenewedFor(int64_t period, Record& record, int64_t Record::* stamp) {
  if (record.*stamp != period) {
    record = Record();
    record.*stamp = period;
  }
  return record;
}

// Counts one use of a quota, such as a day's videos, or refuses when none is left.
inline void UseQuota(int32_t& used, int32_t quota, const char* refusal) {
  if (used >= quota) throw Refusal(refusal);
  ++used;
}

}  // namespace Sandbox
