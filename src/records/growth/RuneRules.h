#pragma once

#include <vector>

#include "records/Common.h"

struct SymbolSuitConfig;

// What the client and the local server both read from the runes' tables.
namespace Symbol {

constexpr int32_t kTypeCount = 4, kBestQuality = 4;

// The rune level at which a socket for an inscription opens.
constexpr int32_t OpeningLevelOf(int32_t socket) { return socket == 0 ? 25 : 50; }

// Equal inscriptions that make one of the next grade.
constexpr size_t kInscriptionsPerMerge = 3;

// The chances of the qualities, from the lowest.
std::vector<float> QualityRates();
// The last draw of a cycle is of the best quality.
int32_t DrawsPerCycle();
AssertUpdate PriceOfOneDraw();
AssertUpdate PriceOfTenDraws();
// What is paid for the draws that the keys don't cover at the single price.
AssertUpdate PriceOfMissingDraws(int32_t draws, int64_t keys);
AssertUpdate PriceOfReset();

struct LevelCost {
  int64_t gold = 0, dust = 0;
};
// Levels beyond the table cost nothing more.
LevelCost CostOfLevels(int32_t from, int32_t to);
// The fragments for the next star. At star 0 they unlock the rune.
int32_t FragmentsForNextStar(int32_t star);

// The star that each of its runes needs for the suit's next level; 0 at the last level.
int32_t StarForNextLevel(const SymbolSuitConfig& suit, int32_t level);
float BonusOfSuit(const SymbolSuitConfig& suit, int32_t level);

}  // namespace Symbol
