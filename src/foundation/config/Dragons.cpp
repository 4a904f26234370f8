/*
 * Turns the colon-separated range texts of a dragon quality row into integers and answers
 * questions about stars and levels from them. A lookup goes through Stars() or Levels(), which
 * call ReadRanges on first use and keep the result in the row. The file also defines the
 * ConfigTables object for the dragon row types.
 */
#include "foundation/config/Dragons.h"

#include <charconv>
#include <stdexcept>

#include "foundation/ConfigTables.h"

namespace {

// Reads "1:5:-1" into the integers of `Range`, in their order.
template <class Range, size_t N>
List<Range> ReadRanges(const List<std::string>& texts, int32_t Range::* const (&parts)[N]) {
  // Starts from kEmpty and not from a default List, because Stars() and Levels() take None to mean
  // "not read yet".
  List<Range> ranges = kEmpty;
  for (const std::string& text : texts) {
    Range range;
    const char *at = text.data(), *end = at + text.size();
    for (auto part : parts) {
      // Accepts a minus sign but no plus or leading blank. Missing digits and an int32_t overflow
      // are both errors and end in the throw below.
      auto [next, error] = std::from_chars(at, end, range.*part);
      if (error != std::errc()) throw std::invalid_argument("not a range: " + text);
      // Steps over one separator without checking which character it is. At the end of the text it
      // stays there, so a missing part fails in the next from_chars; text after the last wanted
      // part is ignored.
      at = next == end ? end : next + 1;
    }
    ranges.push_back(range);
  }
  return ranges;
}

const ConfigTables<DragonGenieConfig, DragonQualityConfig, DragonAttributeEntryConfig,
                   DragonBondConfig, DragonRandomQualityConfig, DragonExploringConfig,
                   DragonSoulConfig, DragonSoulLevelConfig, DragonSoulQualityConfig,
                   DragonSoulSkillConfig, DragonBagSlotLevelConfig, DragonEntryRefreshConfig,
                   DragonLevelRandomConfig, DragonRandomEntryConfig, DragonExploringRewardData>
    dragonsTables;

}  // namespace

const List<DragonStarConfig>& DragonRandomQualityConfig::Stars() {
  using Star = DragonStarConfig;
  // If ReadRanges throws, the list stays None and the next call reads the texts again.
  if (upStar.IsNone()) {
    upStar =
        ReadRanges(UpStart, {&Star::Start, &Star::End, &Star::requestStar, &Star::RequestCount});
  }
  return upStar;
}

const List<DragonLevelConfig>& DragonRandomQualityConfig::Levels() {
  using Level = DragonLevelConfig;
  if (levelAdd.IsNone()) {
    levelAdd = ReadRanges(UpgradePropsCountAdd, {&Level::Start, &Level::End, &Level::CountAdd});
  }
  return levelAdd;
}

const DragonStarConfig* DragonRandomQualityConfig::GetDragonStarConfig(int32_t star) {
  for (auto& range : Stars()) {
    // Both ends count, and the star looked up is the next one: with ranges 1 to 5 and 6 to 10,
    // star 4 finds the first and star 5 the second.
    if (range.Start <= star + 1 && star + 1 <= range.End) return &range;
  }
  return nullptr;
}

// Cuts the climb at the first range that ends above `star`, which relies on ascending ranges. With
// ranges 1 to 5 and 6 to 10, star 3 plus 4 is cut from 7 to 5 and gives AttributeBonusStarAdd[0] *
// 2; star 5 plus 3 ends at 8 and gives AttributeBonusStarAdd[1] once. A climb from star 10 finds
// no range and gives 0.
float DragonRandomQualityConfig::GetAttributeBonusStarAdd(int32_t star, int32_t add) {
  int32_t end = star + add;
  for (size_t i = 0; i < Stars().size(); ++i) {
    auto& range = Stars()[i];
    if (star < range.End && range.End < end) end = range.End;
    if (range.Start > end || end > range.End) continue;
    // Within the first range every star adds the same; a later one adds once for the whole range.
    return i == 0 ? AttributeBonusStarAdd[0] * float(end - star) : AttributeBonusStarAdd[i];
  }
  return 0;
}

// Chooses the range by the level to be reached but multiplies by the present one: from level 4, a
// range 2 to 10 with CountAdd 20 gives 4 * 20 = 80.
int32_t DragonRandomQualityConfig::GetUpgradePropsCount(int32_t level) {
  for (auto& range : Levels()) {
    if (range.Start <= level + 1 && level + 1 <= range.End) return level * range.CountAdd;
  }
  return 0;
}
