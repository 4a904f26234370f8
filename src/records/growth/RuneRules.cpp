/*
 * Reads prices, chances and upgrade costs of runes from the global settings and the config tables.
 * Prices share one layout, which PriceIn unpacks, and the cost of a range of levels is the
 * difference of two running totals. Nothing is stored here, so each call reads the tables again.
 */
#include "records/growth/RuneRules.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Lookups.h"

namespace Symbol {
namespace {

// The setting's first number is the prop and its second, at index 1, the amount.
AssertUpdate PriceIn(GlobalSetting setting) {
  return {GlobalNumber(setting), GlobalNumber(setting, 1)};
}

LevelCost SpentUpTo(int32_t level) {
  auto& rows = ConfigManager::Instance().GetList<SymbolUpgradeConfig>();
  if (rows.empty()) return {};
  // Levels count from 1 and rows from 0. The clamp keeps the index inside the table: with 100
  // rows, level 120 reads the last row and level 0 the first.
  auto& row = rows[size_t(std::clamp(level, 1, int32_t(rows.size())) - 1)];
  return {row->PreviousGold, row->PreviousNum};
}

}  // namespace

std::vector<float> QualityRates() {
  std::vector<float> rates(kBestQuality);
  auto& texts = GlobalTexts(GlobalSetting::RuneQualityRates);
  // Qualities without a text keep a chance of 0, and surplus texts are ignored.
  for (size_t i = 0; i < std::min(rates.size(), texts.size()); ++i)
    Utf8::ParseNumber(texts[i], rates[i]);
  return rates;
}

int32_t DrawsPerCycle() { return GlobalNumber(GlobalSetting::RuneDrawsPerCycle); }
AssertUpdate PriceOfOneDraw() { return PriceIn(GlobalSetting::RuneDrawPrice); }
AssertUpdate PriceOfTenDraws() { return PriceIn(GlobalSetting::TenRuneDrawsPrice); }
AssertUpdate PriceOfReset() { return PriceIn(GlobalSetting::RuneResetPrice); }

AssertUpdate PriceOfMissingDraws(int32_t draws, int64_t keys) {
  int64_t keysPerDraw = PriceOfOneDraw().Count;
  // Keys that don't make up a whole draw cover nothing: at 2 keys a draw, 7 keys cover 3 of 10
  // draws and 7 are missing. A key price of 0 would divide by zero, so it counts as nothing
  // missing.
  int64_t missing = keysPerDraw > 0 ? std::max<int64_t>(0, draws - keys / keysPerDraw) : 0;
  AssertUpdate price = PriceIn(GlobalSetting::MissingRuneDrawPrice);
  price.Count *= missing;
  return price;
}

LevelCost CostOfLevels(int32_t from, int32_t to) {
  // Both ends are totals spent up to that level. Past the table they read the same last row, and
  // the difference is 0.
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
  // Level 1 is worth the initial bonus, level 3 that plus two additions.
  return suit.PermanentBonusInit + suit.PermanentBonusAdd * float(level - 1);
}

}  // namespace Symbol
