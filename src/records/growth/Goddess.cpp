#include "records/growth/Goddess.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "records/Lookup.h"

namespace {

// A cell that is absent or no number reads as 0.
template <class Number>
Number NumberInCell(const List<std::string>& cells, int32_t place) {
  Number number = 0;
  return Utf8::ParseNumber(TextAt(cells, place), number) ? number : 0;
}

int32_t CountThresholdsReached(const GoddessConfig& row, int32_t level) {
  auto& thresholds = row.GoodOpinionLevel;
  auto above = std::ranges::find_if(thresholds, [level](int32_t each) { return each > level; });
  return int32_t(above - thresholds.begin());
}

}  // namespace

Ptr<FairyDetail> FairyData::DetailOf(int32_t goddessId) const {
  if (auto detail = Fairies.Get(goddessId)) return detail;
  auto locked = New<FairyDetail>();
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
  if (IsEnergyReturning() && --AddRemainTime == 0) ++TravelCount;
}

bool FairyDetail::IsReadyFor(const GoddessDungeonConfig& date, int32_t playerLevel) const {
  return Level >= date.UnlockLevel1 && playerLevel >= date.UnlockLevel2;
}

namespace Goddesses {

UnlockNeed::UnlockNeed(const GoddessConfig& row)
    : kind(NumberInCell<int32_t>(row.UnlockNeeds, 1)),
      value(NumberInCell<int32_t>(row.UnlockNeeds, 2)),
      count(NumberInCell<int64_t>(row.UnlockNeeds, 3)),
      goal(row.UnlockNeeds.size() < 2 || value > 9999 ? 1 : value) {}

FightTalent::FightTalent(const List<std::string>& cells)
    : type(NumberInCell<int32_t>(cells, 1)),
      base(NumberInCell<float>(cells, 2)),
      step(NumberInCell<float>(cells, 3)) {}

int32_t ShownStage(const GoddessConfig& row, int32_t level) {
  int32_t last = std::max(int32_t(row.GoodOpinionLevel.size()) - 1, 0);
  return std::min(CountThresholdsReached(row, level), last);
}

int32_t ReachedStage(const GoddessConfig& row, int32_t level) {
  return std::max(CountThresholdsReached(row, level) - 1, 0);
}

}  // namespace Goddesses
