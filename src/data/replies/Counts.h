#pragma once

#include "engine/base/Shared.h"

// Some replies only mean that a count goes up or down. The server may have sent the record with the
// new count before such a reply, so the count is compared with that of the record which the player
// had when the command was sent.

// Returns whether `now` is a newer record than `sent` and has the change already.
template <class Record>
bool IsCounted(const Ptr<Record>& sent, const Ptr<Record>& now, int32_t Record::* count,
               int32_t change) {
  if (!sent || !now || now == sent) return false;
  int32_t due = (*sent).*count + change;
  return change > 0 ? (*now).*count >= due : (*now).*count <= due;
}

template <class Record>
void CountOnce(const Ptr<Record>& sent, const Ptr<Record>& now, int32_t Record::* count,
               int32_t change) {
  if (now && !IsCounted(sent, now, count, change)) (*now).*count += change;
}
