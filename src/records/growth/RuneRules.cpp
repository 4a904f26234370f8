#include "records/growth/RuneRules.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"

namespace Symbol {
namespace {

// Rows of GameGlobalConfig.
constexpr int32_t kRatesRow = 48, kOneDrawRow = 49, kTenDrawsRow = 50, kCycleRow = 51,
                  kResetRow = 55, kMissingDrawRow = 57;

AssertUpdate PriceInRow(int32_t row) { return {GlobalNumber(row), GlobalNumber(row, 1)}; }

LevelCost SpentUpTo(int32_t level) {
  auto& rows = ConfigManager::Instance().GetList<SymbolUpgradeConfig>();
  if (rows.empty()) return {};
  auto& row = rows[size_t(std::clamp(level, 1, int32_t(rows.size())) - 1)];
  return {row->PreviousGold, row->PreviousNum};
}

}  // namespace

std::vector<float> QualityRates() {
  std::vector<float> rates(kBestQuality);
  if (auto& row = Lookup<GameGlobalConfig>(kRatesRow))
    for (size_t i = 0; i < std::min(rates.size(), row->Value.size()); ++i)
      Utf8::ParseNumber(row->Value[i], rates[i]);
  return rates;
}

int32_t DrawsPerCycle() { return GlobalNumber(kCycleRow); }
AssertUpdate PriceOfOneDraw() { return PriceInRow(kOneDrawRow); }
AssertUpdate PriceOfTenDraws() { return PriceInRow(kTenDrawsRow); }
AssertUpdate PriceOfReset() { return PriceInRow(kResetRow); }

AssertUpdate PriceOfMissingDraws(int32_t draws, int64_t keys) {
  int64_t keysPerDraw = PriceOfOneDraw().Count;
  int64_t missing = keysPerDraw > 0 ? std::max<int64_t>(0, draws - keys / keysPerDraw) : 0;
  AssertUpdate price = PriceInRow(kMissingDrawRow);
  price.Count *= missing;
  return price;
}

LevelCost CostOfLevels(int32_t from, int32_t to) {
  LevelCost before = SpentUpTo(from), after = SpentUpTo(to);
  return {after.gold - before.gold, after.dust - before.dust};
}

int32_t FragmentsForNextStar(int32_t star) {
  constexpr int32_t kWithoutRow = 50;
  auto row = ConfigManager::Instance().GetConfigByIndex<SymbolStarConfig>(star);
  return row ? row->CostNum : kWithoutRow;
}

int32_t StarForNextLevel(const SymbolSuitConfig& suit, int32_t level) {
  return Utils::TryGetValue(suit.MinStageLevels, level);
}

float BonusOfSuit(const SymbolSuitConfig& suit, int32_t level) {
  return suit.PermanentBonusInit + suit.PermanentBonusAdd * float(level - 1);
}

}  // namespace Symbol
