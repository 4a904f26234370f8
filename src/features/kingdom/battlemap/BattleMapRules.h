#pragma once

#include "records/guild/GuildWarMap.h"

namespace GuildWar {

// What can't be attacked now, and the time that the map counts down to.
struct Protection {
  bool ofBases = false, ofCentre = false;
  int64_t countdownEnd = 0;

  bool operator==(const Protection&) const = default;
};
Protection ProtectionAt(const DezariDozeror::DTO::MapStatus& status, int64_t now);
// Returns when a protected base, or the centre, opens; in the last minutes, when the battle ends.
int64_t EndOfProtection(const DezariDozeror::DTO::MapStatus& status, bool isCentre, int64_t now);

// "01:02:03", without whole days and without a sign.
std::string SpanToClock(int64_t seconds);

// Returns the round whose battle runs, or none.
Ptr<DezariDozeror::DTO::RoundInfo> BattlingRound(
    const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

}  // namespace GuildWar
