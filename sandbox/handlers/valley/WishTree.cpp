#include "foundation/config/Activities.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "sandbox/handlers/valley/ValleyRun.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Items.h"

namespace Sandbox {
namespace {

constexpr int32_t kWishTreeLottery = 1;
constexpr int32_t kWishesOfAStage = 40;  // a row of GameGlobalConfig

// The table's row has the same columns as the record that the client reads.
Command getTreeItems("GetTreeItems", [](Player&) { return Lookup<LuckyConfig>(kWishTreeLottery); });

// Returns one of the cells by the table's chances.
size_t DrawCell(const LuckyConfig& lottery, const std::vector<size_t>& cells) {
  return DrawByChance(cells, [&](size_t cell) { return lottery.ItemProbability[cell]; });
}

// The last wish of a stage brings a rare prize, as long as one is left.
AssertUpdate Wish(DragonExploringData& valley, const LuckyConfig& lottery) {
  Map<int32_t, int32_t> limits;
  Items rarePrizes = ItemsOf(lottery.RareRewards);
  for (size_t i = 0; i < rarePrizes.size(); ++i) limits[rarePrizes[i].Id] = lottery.RareLimit[i];

  std::vector<size_t> cells, rareCells;
  for (size_t cell = 0; cell < lottery.LotteryItem.size(); ++cell) {
    int32_t id = lottery.LotteryItem[cell];
    if (limits.contains(id) && valley.TreeLimit.Get(id) >= limits.Get(id)) continue;
    cells.push_back(cell);
    if (limits.contains(id)) rareCells.push_back(cell);
  }
  bool endsStage =
      ++valley.TreeNum >= std::stoi(Lookup<GameGlobalConfig>(kWishesOfAStage)->Value[0]);
  if (endsStage) valley.TreeNum = 0;
  size_t cell = DrawCell(lottery, endsStage && !rareCells.empty() ? rareCells : cells);
  int32_t id = lottery.LotteryItem[cell];
  if (limits.contains(id)) ++valley.TreeLimit[id];
  return {id, lottery.ItemCount[cell]};
}

ValleyCommand<int32_t> wish("GetTreeRewards", [](Player& player, ValleyRun& run, int32_t count) {
  if (count != 1 && count != 10) throw Refusal("Wish once or ten times");
  auto& lottery = *Lookup<LuckyConfig>(kWishTreeLottery);
  AssertUpdate price = ItemsOf(lottery.LotteryCost).at(0);
  Pay(player, {{price.Id, price.Count * count}});
  Items prizes;
  for (int32_t i = 0; i < count; ++i) prizes.push_back(Wish(*run.Record, lottery));
  Grant(player, prizes);
  return prizes;
});

}  // namespace
}  // namespace Sandbox
