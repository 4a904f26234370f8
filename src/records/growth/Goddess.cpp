/*
 * Reads a player's goddess records against the config tables to find the next date, the need for
 * winning her and her favour stage. The two stage functions share one count of thresholds and
 * differ in how they limit it.
 */
#include "records/growth/Goddess.h"

#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "records/Lookup.h"
#include "records/NumberOrZero.h"

namespace {

int32_t CountThresholdsReached(const GoddessConfig& row, int32_t level) {
  auto& thresholds = row.GoodOpinionLevel;
  // The thresholds must ascend, because counting stops at the first one above the level.
  auto above = std::ranges::find_if(thresholds, [level](int32_t each) { return each > level; });
  return int32_t(above - thresholds.begin());
}

}  // namespace

Ptr<FairyDetail> FairyData::DetailOf(int32_t goddessId) const {
  if (auto detail = Fairies.Get(goddessId)) return detail;
  auto locked = New<FairyDetail>();
  // This record is not put into Fairies, so changes to it don't reach the player's data.
  locked->MaxExp = 5;
  return locked;
}

Ptr<GoddessDungeonConfig> FairyData::GetGoddessDungeonConfig(int32_t goddessId) const {
  auto detail = Fairies.Get(goddessId);
  if (!detail) return nullptr;
  int32_t position = 0;
  for (auto& row : ConfigManager::Instance().GetList<GoddessDungeonConfig>())
    if (row->Type == goddessId && position++ == detail->ChallengeIndex) return row;
  return nullptr;
}

void FairyData::CountDownOneSecond() {
  // At 0 IsEnergyReturning turns false, so one period adds one tour.
  if (IsEnergyReturning() && --AddRemainTime == 0) ++TravelCount;
}

bool FairyDetail::IsReadyFor(const GoddessDungeonConfig& date, int32_t playerLevel) const {
  return Level >= date.UnlockLevel1 && playerLevel >= date.UnlockLevel2;
}

namespace Goddesses {

// The goal reads the value, which must therefore stay declared before it. A value of 50 is its own
// goal, while 10001 gives 1.
UnlockNeed::UnlockNeed(const GoddessConfig& row)
    : kind(NumberOrZero(TextAt(row.UnlockNeeds, 1))),
      value(NumberOrZero(TextAt(row.UnlockNeeds, 2))),
      count(NumberOrZero<int64_t>(TextAt(row.UnlockNeeds, 3))),
      goal(row.UnlockNeeds.size() < 2 || value > 9999 ? 1 : value) {}

FightTalent::FightTalent(const List<std::string>& cells)
    : type(NumberOrZero(TextAt(cells, 1))),
      base(NumberOrZero<float>(TextAt(cells, 2))),
      step(NumberOrZero<float>(TextAt(cells, 3))) {}

int32_t ShownStage(const GoddessConfig& row, int32_t level) {
  // Keeps the index inside the list: with three thresholds all reached, the count of 3 becomes
  // stage 2.
  int32_t last = std::max(int32_t(row.GoodOpinionLevel.size()) - 1, 0);
  return std::min(CountThresholdsReached(row, level), last);
}

int32_t ReachedStage(const GoddessConfig& row, int32_t level) {
  // With thresholds 0, 10 and 30, level 10 counts two and gives stage 1, where ShownStage gives 2.
  return std::max(CountThresholdsReached(row, level) - 1, 0);
}

}  // namespace Goddesses
