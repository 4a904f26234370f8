/*
 * Runs a weekly climb, in which the growth of one counter is measured against the stages of a
 * pillar. The other functions reach the current climb through ClimbOf, which starts or replaces it
 * when needed and refreshes its value and time. Once all stages of a round are claimed,
 * EndClimbedRound begins the next, up to kPillarRounds. When the week is over, PayOutPillar
 * collects what was reached but not claimed.
 */
#include <algorithm>

#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Tables.h"

// A pillar always runs. The three types take turns, a week each, but a player gets only those that
// their level allows.
namespace Sandbox {
namespace {

constexpr int32_t kPillarTypes = 3, kPillarRounds = 3;

ScheduledActivity pillars(Activity::Pillars, ThisWeek);

struct PillarRun {
  int64_t Week = 0;
  CycleActivityForPlayer Record;
  FIELDS(Week, Record)
};

// The order of the rows matters: the first stage names the counter for the whole pillar, and the
// last one's value is the height of a round.
std::vector<Ptr<CycleActivityConfig>> StagesOf(const CycleActivityForPlayer& climb) {
  return RowsWith(&CycleActivityConfig::Type, climb.Type);
}

int32_t CounterOf(const Player& player, const CycleActivityForPlayer& climb) {
  auto stages = StagesOf(climb);
  return stages.empty() ? 0 : player.data.Counter.Get(stages[0]->TaskType);
}

// A later round begins where the last stage was reached, so nothing that was counted is lost.
void BeginPillarRound(const Player& player, CycleActivityForPlayer& climb) {
  auto stages = StagesOf(climb);
  // A new climb has CurRound 0, so this tells the first round from later ones while moving the
  // number on. If a round started at 100 and its last stage is 50, the next starts at 150, and a
  // counter of 170 already gives it 20.
  bool isFirst = climb.CurRound++ == 0;
  climb.CounterStart = isFirst || stages.empty() ? CounterOf(player, climb)
                                                 : climb.CounterStart + stages.back()->Value;
  climb.RewardStatus = kEmpty;
  // Every stage needs its entry, because EndClimbedRound looks only at the entries to decide
  // whether the round is done.
  for (auto& stage : stages) climb.RewardStatus[stage->Id] = false;
}

void EndClimbedRound(const Player& player, CycleActivityForPlayer& climb) {
  bool isClimbed = std::ranges::all_of(climb.RewardStatus, [](auto& each) { return each.second; });
  // After the last round the claimed stages stay as they are, so nothing can be claimed again.
  if (isClimbed && climb.CurRound < climb.MaxRound) BeginPillarRound(player, climb);
}

Payout PayOutPillar(Player& player, PillarRun& run) {
  CycleActivityForPlayer& climb = run.Record;
  Payout payout{.news = "The week is over."};
  // The loop variable only limits the passes, while EndClimbedRound moves the climb itself. With a
  // last stage of 50 and a growth of 120, the first two passes complete their rounds, and the
  // third has 20 left for its lower stages.
  for (int32_t round = climb.CurRound; round <= climb.MaxRound; ++round) {
    for (auto& stage : StagesOf(climb)) {
      bool isReached = CounterOf(player, climb) - climb.CounterStart >= stage->Value;
      // An unreached stage is skipped before the exchange, so it stays unclaimed. The exchange
      // marks a reached one, and skips it if it was claimed before.
      if (!isReached || std::exchange(climb.RewardStatus[stage->Id], true)) continue;
      AddItems(payout.unclaimed, ItemsOf(stage->BasicRewards));
    }
    EndClimbedRound(player, climb);
  }
  return payout;
}

const PeriodRecord<PillarRun> pillarRuns("Pillars", &PillarRun::Week, pillars.Run, "Pillars",
                                         PayOutPillar, {PackType::Pillars});

// The first type is also for players who can't climb any yet.
bool IsPillarFor(const Player& player, int32_t type) {
  return type == 1 ||
         std::ranges::all_of(RowsWith(&CycleActivityConfig::Type, type), [&](auto& stage) {
           return stage->OpenLv <= player.data.GameData->Level;
         });
}

int32_t ChoosePillar(const Player& player, int64_t week) {
  // Week 10 gives 10 % 3 + 1 = type 2. If the player's level doesn't allow it, types 3 and 1
  // follow, and the search ends at type 1 at the latest, because IsPillarFor accepts that for
  // everyone.
  auto type = int32_t(week % kPillarTypes) + 1;
  while (!IsPillarFor(player, type)) type = type % kPillarTypes + 1;
  return type;
}

// Returns this week's climb, brought up to date.
CycleActivityForPlayer& ClimbOf(Player& player) {
  PillarRun& run = pillarRuns.Of(player);
  CycleActivityForPlayer& climb = run.Record;
  // A climb whose type the player's level doesn't allow is replaced too, and starts again from
  // round 1.
  if (climb.CurRound == 0 || !IsPillarFor(player, climb.Type)) {
    climb = {.Type = ChoosePillar(player, run.Week), .MaxRound = kPillarRounds};
    BeginPillarRound(player, climb);
  }
  climb.CurValue = CounterOf(player, climb) - climb.CounterStart;
  climb.RemainTime = pillars.Run().SecondsLeft();
  return climb;
}

// The player's state holds what the client has last been told.
Ptr<CycleActivityForPlayer> TellClimb(Player& player) {
  // The client's record is a copy, so later changes to the stored climb don't show in it until the
  // next call.
  return player.data.CycleActivityData = New<CycleActivityForPlayer>(ClimbOf(player));
}

Command getCycleActivityData("GetCycleActivityData",
                             [](Player& player) { return TellClimb(player); });

Command getCycleActivityReward("GetCycleActivityReward", [](Player& player, int32_t stageId) {
  // ClimbOf has just refreshed CurValue, so the stage is checked against the counter as it is now.
  CycleActivityForPlayer& climb = ClimbOf(player);
  auto stage = Lookup<CycleActivityConfig>(stageId);
  if (!stage || stage->Type != climb.Type) throw Refusal("This pillar has no such stage");
  if (climb.CurValue < stage->Value) throw Refusal("This stage hasn't been reached");
  if (climb.RewardStatus.Get(stageId)) throw Refusal("This stage has been claimed");
  climb.RewardStatus[stageId] = true;
  GrantAndShow(player, ItemsOf(stage->BasicRewards));
  // The round has to turn before TellClimb, so that claiming the last stage already shows the next
  // round.
  EndClimbedRound(player, climb);
  return TellClimb(player);
});

Command getCycleActivityPack("GetCycleActivityPack", [](Player& player) {
  return ListPackCounts<DailyRechargeItemData>(player, PackType::Pillars);
});

// Opening the climb with the new day sets its starting count then, so what the player does before
// looking at the pillar counts.
NewDay turnPillar([](Player& player) { ClimbOf(player); });
Arrival arriveAtPillar([](Player& player) { TellClimb(player); });

// The veteran has reached the third stage, and claimed the two below it.
Veteran veteransPillar([](Player& player) {
  CycleActivityForPlayer& climb = ClimbOf(player);
  auto stages = StagesOf(climb);
  // The lines below use the first three stages by position.
  if (stages.size() < 3) return;
  player.data.Counter[stages[0]->TaskType] = climb.CounterStart + stages[2]->Value + 2;
  climb.RewardStatus[stages[0]->Id] = true;
  climb.RewardStatus[stages[1]->Id] = true;
});

}  // namespace
}  // namespace Sandbox
