/*
 * Converts circle ids to choice indexes and uses the star table to tell when growth ends.
 */
#include "records/growth/MagicCircle.h"

#include <algorithm>

#include "foundation/config/Companions.h"
#include "records/Lookup.h"

int32_t MagicCircle::WornIndex() const {
  // Ids 10001 to 10006 give 1 to 6; others give 0.
  bool isCircle = BattleCircleId > kIdOfIndexZero && BattleCircleId < kIdOfIndexZero + kChoices;
  return isCircle ? BattleCircleId - kIdOfIndexZero : 0;
}

bool MagicCircle::Owns(int32_t index) const {
  return index == 0 || std::ranges::count(UnlockCircleIds, kIdOfIndexZero + index) > 0;
}

Ptr<MagicCircleLevelConfig> MagicCircle::StarRow(int32_t starsAhead) const {
  constexpr int64_t kStarRowZero = 10000;
  return Lookup<MagicCircleLevelConfig>(int32_t(kStarRowZero + CircleStar + starsAhead));
}

// The current row must exist, so a star unknown to the table doesn't pass for the last.
bool MagicCircle::IsAtLastLevel() const { return IsBreakthroughDue() && StarRow() && !StarRow(1); }
