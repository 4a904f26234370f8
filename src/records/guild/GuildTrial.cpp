/*
 * Counts a trial boss's boxes from the share of health lost.
 */
#include "records/guild/GuildTrial.h"

#include "foundation/config/Guild.h"

int32_t TrialBoxesAt(const UnionChallengeLevelConfig& boss, int64_t hp) {
  if (boss.Hp < 1) return 0;
  // The cast drops fractions: with 1000 health, 250 left and 10 boxes, 0.75 * 10 = 7.5 gives 7.
  return int32_t(float(boss.Hp - hp) / float(boss.Hp) * float(boss.HarmRewardItemCount));
}
