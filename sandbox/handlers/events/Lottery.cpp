/*
 * Charges for lottery draws and picks the prizes, keeping count of the rare ones.
 */
#include "sandbox/handlers/events/Lottery.h"

#include "foundation/ConfigManager.h"
#include "sandbox/world/Chance.h"

namespace Sandbox {

void PayForDraws(Player& player, const LuckyConfig& lottery, int32_t count) {
  // Only the first item of the cost is charged, times the number of draws: a price of 3 for 10
  // draws is 30.
  AssertUpdate price = ItemsOf(lottery.LotteryCost).at(0);
  Pay(player, {{price.Id, price.Count * count}});
}

AssertUpdate DrawPrize(const Ptr<LuckyConfig>& lottery, Map<int32_t, int32_t>& rareWon,
                       Prizes wanted) {
  auto limitOf = [&](int32_t id) { return ConfigExtensions::GetRareRewardLimit(lottery, id); };
  // Cells are positions, because the prize, count and chance lists run in parallel. A limit of 0
  // or less means that the prize isn't rare.
  std::vector<size_t> cells, rareCells;
  for (size_t cell = 0; cell < lottery->LotteryItem.size(); ++cell) {
    int32_t id = lottery->LotteryItem[cell], limit = limitOf(id);
    if (limit > 0 && rareWon.Get(id) >= limit) continue;
    cells.push_back(cell);
    if (limit > 0) rareCells.push_back(cell);
  }
  if (wanted == Prizes::Rare && !rareCells.empty()) cells = rareCells;
  size_t drawn = DrawByChance(cells, [&](size_t cell) { return lottery->ItemProbability[cell]; });
  int32_t id = lottery->LotteryItem[drawn];
  if (limitOf(id) > 0) ++rareWon[id];
  return {id, lottery->ItemCount[drawn]};
}

}  // namespace Sandbox
