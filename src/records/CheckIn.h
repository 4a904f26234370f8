#pragma once

#include <set>
#include <string>

#include "engine/base/Shared.h"

// The seven-day check-in as the server reports it. Days count from 0, and a day that was missed can
// still be claimed.
struct CheckInStatus {
  static constexpr int32_t kDays = 7;

  std::set<int32_t> doneList;  // the days that have been claimed
  int32_t today = -1;          // no day can be claimed before the server has answered

  CheckInStatus() = default;
  // `reply` holds the claimed days, as "0,1,2", and today's index.
  explicit CheckInStatus(const List<std::string>& reply);

  bool CanClaim(int32_t day) const;
  int32_t CountClaimable() const;
  bool HasEnded() const { return doneList.size() >= kDays; }
};
