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
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Tables.h"

// A pillar always runs. The three types take turns, a week each.
namespace Sandbox {
namespace {

constexpr int32_t kPillarTypes = 3, kPillarRounds = 3;

ScheduledActivity pillars(Activity::Pillars, ThisWeek);

struct PillarRun {
  int64_t Week = 0;
  CycleActivityForPlayer Record;
  FIELDS(Week, Record)
};

std::vector<Ptr<CycleActivityConfig>> StagesOf(const CycleActivityForPlayer& climb) {
  return RowsWith(&CycleActivityConfig::Type, climb.Type);
}

int32_t CounterOf(const Player& player, const CycleActivityForPlayer& climb) {
  auto stages = StagesOf(climb);
  return stages.empty() ? 0 : player.data.Counter.Get(stages[0]->TaskType);
}

void BeginPillarRound(const Player& player, CycleActivityForPlayer& climb) {
  ++climb.CurRound;
  climb.CounterStart = CounterOf(player, climb);
  climb.RewardStatus = kEmpty;
  for (auto& stage : StagesOf(climb)) climb.RewardStatus[stage->Id] = false;
}

// Returns this week's climb, brought up to date.
CycleActivityForPlayer& ClimbOf(Player& player) {
  auto& run = player.Own<PillarRun>("Pillars");
  CycleActivityForPlayer& climb = run.Record;
  Period week = pillars.Run();
  if (std::exchange(run.Week, week.number) != week.number) {
    climb.Type = int32_t(week.number % kPillarTypes) + 1;
    climb.CurRound = 0;
    climb.MaxRound = kPillarRounds;
    BeginPillarRound(player, climb);
    ResetPacks(player, PackType::Pillars);
  }
  climb.CurValue = CounterOf(player, climb) - climb.CounterStart;
  climb.RemainTime = week.SecondsLeft();
  return climb;
}

// The player's state holds what the client has last been told.
Ptr<CycleActivityForPlayer> TellClimb(Player& player) {
  return player.data.CycleActivityData = New<CycleActivityForPlayer>(ClimbOf(player));
}

Command getCycleActivityData("GetCycleActivityData",
                             [](Player& player) { return TellClimb(player); });

Command getCycleActivityReward("GetCycleActivityReward", [](Player& player, int32_t stageId) {
  CycleActivityForPlayer& climb = ClimbOf(player);
  auto stage = Lookup<CycleActivityConfig>(stageId);
  if (!stage || stage->Type != climb.Type) throw Refusal("This pillar has no such stage");
  if (climb.CurValue < stage->Value) throw Refusal("This stage hasn't been reached");
  if (climb.RewardStatus.Get(stageId)) throw Refusal("This stage has been claimed");
  climb.RewardStatus[stageId] = true;
  GrantAndShow(player, ItemsOf(stage->BasicRewards));
  bool isClimbed = std::ranges::all_of(climb.RewardStatus, [](auto& each) { return each.second; });
  if (isClimbed && climb.CurRound < climb.MaxRound) BeginPillarRound(player, climb);
  return TellClimb(player);
});

Command getCycleActivityPack("GetCycleActivityPack", [](Player& player) {
  return ListPackCounts<DailyRechargeItemData>(player, PackType::Pillars);
});

NewDay turnPillar([](Player& player) { ClimbOf(player); });
Arrival arriveAtPillar([](Player& player) { TellClimb(player); });

// The veteran has reached the third stage, and claimed the two below it.
Veteran veteransPillar([](Player& player) {
  CycleActivityForPlayer& climb = ClimbOf(player);
  auto stages = StagesOf(climb);
  if (stages.size() < 3) return;
  player.data.Counter[stages[0]->TaskType] = climb.CounterStart + stages[2]->Value + 2;
  climb.RewardStatus[stages[0]->Id] = true;
  climb.RewardStatus[stages[1]->Id] = true;
});

}  // namespace
}  // namespace Sandbox
