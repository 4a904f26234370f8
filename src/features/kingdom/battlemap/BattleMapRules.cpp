/*
 * Works out the phases of a battle from the server's timestamps and the time passed in, without
 * keeping state.
 */
#include "features/kingdom/battlemap/BattleMapRules.h"

#include "data/TileUtil.h"
#include "engine/base/Calendar.h"

namespace GuildWar {

Protection ProtectionAt(const DezariDozeror::DTO::MapStatus& status, int64_t now) {
  // With protection ending at 100, starting again at 900 and the battle ending at 1000, a time of
  // 50 counts down to 100 and 950 to 1000, both with everything closed.
  if (now < status.EndProtectTimestamp) return {true, true, status.EndProtectTimestamp};
  if (now >= status.StartProtectTimestamp) return {true, true, status.EndTimestamp};
  if (!status.CanAttackCenter) return {false, true, status.StartProtectTimestamp};
  // The time at which the centre opened lies behind.
  bool isAhead = status.StartAttackCenterTimestamp > now;
  return {false, false, isAhead ? status.StartAttackCenterTimestamp : status.StartProtectTimestamp};
}

int64_t EndOfProtection(const DezariDozeror::DTO::MapStatus& status, bool isCentre, int64_t now) {
  constexpr int64_t kCentreOpensLaterBy = 3600;  // unless the server names its time
  if (now >= status.StartProtectTimestamp) return status.EndTimestamp;
  if (!isCentre) return status.EndProtectTimestamp;
  // Without a centre time ahead, protection that ends at 100 gives 3700.
  return status.StartAttackCenterTimestamp > now ? status.StartAttackCenterTimestamp
                                                 : status.EndProtectTimestamp + kCentreOpensLaterBy;
}

std::string SpanToClock(int64_t seconds) {
  // 90061 seconds lose one day and leave 3661, "01:01:01".
  return TileUtil::ConvertSecondsToTimeRemaining(std::abs(seconds % kSecondsOfDay));
}

Ptr<DezariDozeror::DTO::RoundInfo> BattlingRound(
    const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now) {
  if (!schedule) return nullptr;
  // Rounds without times are skipped, and the first match wins.
  for (auto& round : schedule->Rounds)
    if (round->RoundTimeInfo && round->RoundTimeInfo->IsBattling(now)) return round;
  return nullptr;
}

}  // namespace GuildWar
