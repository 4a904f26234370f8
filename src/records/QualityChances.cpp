#include "records/QualityChances.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/TreasureMine.h"

// The lowest quality that can come out takes what the others leave.
template <class Row>
QualityChances QualityChancesAt(int64_t material, std::optional<double> scale) {
  QualityChances chances{};
  auto& rows = ConfigManager::Instance().GetList<Row>();
  auto found = std::ranges::find_if(rows, [&](auto& row) {
    auto& range = row->LevelRange;
    return range.size() >= 2 && range[0] <= material && material <= range[1];
  });
  if (found == rows.end()) return chances;

  const Row& row = **found;
  double steps = double(material - row.LevelRange[0] + 1), sum = 0, rest = 1;
  auto weightOf = [&](size_t i) { return row.Quality[i] + row.LevelBonus[i] * steps; };
  for (size_t i = 0; i < chances.size(); ++i) sum += weightOf(i);
  double divisor = scale.value_or(sum);
  if (divisor <= 0) return chances;

  float* lowest = nullptr;
  for (size_t i = 0; i < chances.size(); ++i) {
    if (row.Quality[i] <= 0) continue;
    if (lowest) {
      chances[i] = float(weightOf(i) / divisor);
      rest -= chances[i];
    } else {
      lowest = &chances[i];
    }
  }
  if (lowest) *lowest = float(std::max(rest, 0.0));
  return chances;
}

template QualityChances QualityChancesAt<DragonSoulQualityConfig>(int64_t, std::optional<double>);
template QualityChances QualityChancesAt<TreasureQualityConfig>(int64_t, std::optional<double>);
