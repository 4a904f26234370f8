#include "sandbox/handlers/worldboss/Wheel.h"

#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"

namespace Sandbox {
namespace {

struct WheelWeek {
  int64_t Week = 0;
  int32_t Draws = 0;
  Map<int32_t, int32_t> RareWon = kEmpty;
  FIELDS(Week, Draws, RareWon)
};

WheelWeek& WheelWeekOf(Player& player) {
  auto& week = player.Own<WheelWeek>("LuckyWheel");
  if (week.Week != ThisWeek().number) week = {.Week = ThisWeek().number};
  return week;
}

AssertUpdate TurnWheel(WheelWeek& week, const Ptr<LuckyConfig>& lottery) {
  std::vector<size_t> slots;
  List<float> chances = kEmpty;
  for (size_t slot = 0; slot < lottery->LotteryItem.size(); ++slot) {
    int32_t id = lottery->LotteryItem[slot];
    int32_t limit = ConfigExtensions::GetRareRewardLimit(lottery, id);
    if (limit > 0 && week.RareWon.Get(id) >= limit) continue;
    slots.push_back(slot);
    chances.push_back(lottery->ItemProbability[slot]);
  }
  size_t slot = slots[Utils::DrawByWeight(1, chances).at(0)];
  int32_t id = lottery->LotteryItem[slot];
  ++week.Draws;
  if (ConfigExtensions::GetRareRewardLimit(lottery, id) > 0) ++week.RareWon[id];
  return {id, lottery->ItemCount[slot]};
}

Command turnWheel("GetCarouselRewards", [](Player& player, int32_t count) {
  if (count != 1 && count != 10) throw Refusal("Spin once or ten times");
  auto lottery = Lookup<LuckyConfig>(WorldBoss::kWheelLottery);
  AssertUpdate price = ItemsOf(lottery->LotteryCost).at(0);
  Pay(player, {{price.Id, price.Count * count}});
  Items prizes;
  for (int32_t i = 0; i < count; ++i) prizes.push_back(TurnWheel(WheelWeekOf(player), lottery));
  Grant(player, prizes);
  CountProgress(player, TaskTypeEnum::LuckyTimes, count);
  return prizes;
});

Veteran savedWheelTickets([](Player& player) { Grant(player, {{Props::WheelTicket, 12}}); });

}  // namespace

void DescribeWheel(Player& player, WorldBoss::WorldBossData& state) {
  const WheelWeek& week = WheelWeekOf(player);
  state.CarouselNum = week.Draws;
  state.CarouselLimit = week.RareWon;
  state.CarouselRemainingTime = int32_t(ThisWeek().SecondsLeft());
}

}  // namespace Sandbox
