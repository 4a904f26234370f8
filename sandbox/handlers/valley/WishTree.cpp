#include "foundation/config/Activities.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"
#include "sandbox/handlers/events/Lottery.h"
#include "sandbox/handlers/valley/ValleyRun.h"
#include "sandbox/world/Items.h"

namespace Sandbox {
namespace {

constexpr int32_t kWishTreeLottery = 1;

// The table's row has the same columns as the record that the client reads.
Command getTreeItems("GetTreeItems", [](Player&) { return Lookup<LuckyConfig>(kWishTreeLottery); });

// The last wish of a stage brings a rare prize, as long as one is left.
AssertUpdate Wish(DragonExploringData& valley, const Ptr<LuckyConfig>& lottery) {
  bool endsStage = ++valley.TreeNum >= GlobalNumber(GlobalSetting::WishesPerStage);
  if (endsStage) valley.TreeNum = 0;
  return DrawPrize(lottery, valley.TreeLimit, endsStage ? Prizes::Rare : Prizes::Any);
}

ValleyCommand<int32_t> wish("GetTreeRewards", [](Player& player, ValleyRun& run, int32_t count) {
  if (count != 1 && count != 10) throw Refusal("Wish once or ten times");
  auto lottery = Lookup<LuckyConfig>(kWishTreeLottery);
  PayForDraws(player, *lottery, count);
  Items prizes;
  for (int32_t i = 0; i < count; ++i) prizes.push_back(Wish(*run.Record, lottery));
  Grant(player, prizes);
  return prizes;
});

}  // namespace
}  // namespace Sandbox
