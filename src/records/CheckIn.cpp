#include "records/CheckIn.h"

#include "engine/base/Utf8.h"

CheckInStatus::CheckInStatus(const List<std::string>& reply) {
  if (reply.size() < 2 || !Utf8::ParseNumber(reply[1], today)) return;
  for (std::string_view text : Utf8::Split(reply[0], ','))
    if (int32_t day = 0; Utf8::ParseNumber(text, day)) doneList.insert(day);
}

bool CheckInStatus::CanClaim(int32_t day) const {
  return day >= 0 && day < kDays && day <= today && !doneList.contains(day);
}

int32_t CheckInStatus::CountClaimable() const {
  int32_t claimable = 0;
  for (int32_t day = 0; day < kDays; ++day) claimable += CanClaim(day);
  return claimable;
}
