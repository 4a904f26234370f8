/*
 * Runs a lucky wheel whose counts are kept per week. A spin pays first, then draws its prizes
 * against the week's record, and DescribeWheel reports that same record to the client. Draws and
 * RareWon share one WheelWeek, so they start over together.
 */
#include "sandbox/handlers/worldboss/Wheel.h"

#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/events/Lottery.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"

namespace Sandbox {
namespace {

struct WheelWeek {
  int64_t Week = 0;
  int32_t Draws = 0;
  Map<int32_t, int32_t> RareWon = kEmpty;
  FIELDS(Week, Draws, RareWon)
};

const PeriodRecord<WheelWeek> wheelWeeks("LuckyWheel", &WheelWeek::Week, ThisWeek);

Command turnWheel("GetCarouselRewards", [](Player& player, int32_t count) {
  if (count != 1 && count != 10) throw Refusal("Spin once or ten times");
  auto lottery = Lookup<LuckyConfig>(WorldBoss::kWheelLottery);
  // Paid before the week's record is touched, so a payment that throws leaves the counts alone.
  PayForDraws(player, *lottery, count);
  WheelWeek& week = wheelWeeks.Of(player);
  week.Draws += count;
  Items prizes;
  // Every draw gets the week's own map of rare prizes, so ten spins at once and ten single spins
  // work on the same counts.
  for (int32_t i = 0; i < count; ++i) prizes.push_back(DrawPrize(lottery, week.RareWon));
  Grant(player, prizes);
  CountProgress(player, TaskTypeEnum::LuckyTimes, count);
  return prizes;
});

Veteran savedWheelTickets([](Player& player) { Grant(player, {{Props::WheelTicket, 12}}); });

}  // namespace

void DescribeWheel(Player& player, WorldBoss::WorldBossData& state) {
  const WheelWeek& week = wheelWeeks.Of(player);
  state.CarouselNum = week.Draws;
  state.CarouselLimit = week.RareWon;
  state.CarouselRemainingTime = int32_t(ThisWeek().SecondsLeft());
}

}  // namespace Sandbox
