/*
 * Leads a player through the ranks. A rank's tasks fill up with progress, claimRankTask pays each
 * one and marks it done, and breakThrough opens the next rank once all are done and the experience
 * suffices. BeginRank sets up the tasks in both places where a rank starts, on arrival and after a
 * breakthrough. The salary runs beside this on one flag, which a claim sets and a new day or a
 * promotion clears.
 */
#include <algorithm>

#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "sandbox/Handler.h"
#include "sandbox/Server.h"
#include "sandbox/handlers/packs/Packs.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Ranks.h"

// The ranks: their tasks, the breakthrough to the next one, and the daily salary.
namespace Sandbox {
namespace {

UpgradeTask& RankOf(Player& player) {
  if (!player.data.UpgradeTask) throw Refusal("Create a character first");
  return *player.data.UpgradeTask;
}

// Standings such as the worn pieces may have been set up after the rank's tasks were.
Arrival firstRank([](Player& player) {
  auto& data = player.data;
  if (!data.IsRoleInit) return;
  // This has to come before the loop, which needs a rank with its tasks in place.
  if (!data.UpgradeTask || data.UpgradeTask->Tasks.empty()) BeginRank(player, data.GameData->Stage);
  for (auto& task : data.UpgradeTask->Tasks) {
    int32_t standing =
        StartingProgress(player, Lookup<LevelTaskListConfig>(task->TaskId)->TaskType);
    // Progress never falls and never passes the goal. With a goal of 5, a count of 4 and a
    // standing of 2 stay at 4, while a standing of 8 gives 5.
    task->CurrentValue = std::min(std::max(task->CurrentValue, standing), task->TaskRequestValue);
  }
});

NewDay salaryDue([](Player& player) {
  auto& rank = player.data.UpgradeTask;
  // An unclaimed salary simply stays on offer, so missed days don't add up.
  if (!rank || !rank->IsSalaryGet) return;
  rank->OfferSalaryAgain();
  // The amount is read from the table again, so a changed salary takes effect with the next offer.
  rank->Salary = Lookup<LevelTaskConfig>(rank->LevelTaskId)->Salary;
  player.Push("UpgradeTask", rank);
});

// The veteran has a task to claim.
Veteran veteransRank([](Player& player) {
  // This needs a rank that has begun with at least two tasks.
  auto& deed = RankOf(player).Tasks[1];
  deed->CurrentValue = deed->TaskRequestValue;
});

// The gains of all ranks add up: at stage 3 the hero gets those of stages 1, 2 and 3.
PowerShare rankGains([](Player& player, AttributeInfo& hero) {
  for (int32_t stage = 1; stage <= player.data.GameData->Stage; ++stage) {
    LevelBaseAttribute gains = GainsOfRank(stage);
    hero.Hp += gains.BaseHp;
    hero.Attack += gains.BaseAttack;
    hero.Defense += gains.BaseDefense;
    hero.Speed += gains.BaseSpeed;
  }
});

Command claimRankTask("GetUpgradeTaskReward", [](Player& player, int32_t taskId) {
  for (auto& task : RankOf(player).Tasks) {
    if (task->TaskId != taskId) continue;
    if (task->IsDone) throw Refusal("This reward is claimed");
    if (task->CurrentValue < task->TaskRequestValue) throw Refusal("This task isn't finished");
    // Reaching the goal isn't enough for a breakthrough; the task counts as done only when its
    // reward is claimed.
    task->IsDone = true;
    Grant(player, ItemsOf(task->PropsIds, task->PropsCount));
    return;
  }
  throw Refusal("This task isn't open");
});

Command breakThrough("UpgradeGameLevelLimit", [](Player& player) {
  GameData& game = *player.data.GameData;
  UpgradeTask& rank = RankOf(player);
  // The last rank names itself as the next one.
  if (rank.NextLevelTaskId == rank.LevelTaskId) throw Refusal("There is no higher rank");
  if (!rank.AllCompleted()) throw Refusal("Claim the rank's tasks first");
  if (game.TotalExp < LookupLevel<GameLevelConfig>(rank.CurrentMaxLevel)->TotalExp)
    throw Refusal("Not enough experience");

  // A promotion brings the new title's salary on the same day.
  bool isPromotion = rank.EndsWithPromotion();
  // Whether this is a promotion must be settled before BeginRank, after which the question would
  // concern the new rank.
  if (isPromotion) rank.OfferSalaryAgain();
  BeginRank(player, game.Stage + 1);
  // The record is taken from the player again, since `rank` was fetched before BeginRank ran.
  player.Push("UpgradeTask", player.data.UpgradeTask);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::MainStage);
  AddExp(player, 0);  // what was kept at the cap becomes levels
  if (isPromotion) {
    Announce(player, ChatMessageType::Promotion,
             std::to_string(player.data.UpgradeTask->LevelTaskId));
    OfferUpgradePack(player);
  }
  return game.Stage;
});

Command claimSalary("GetMilitaryRankDailySalary", [](Player& player) {
  UpgradeTask& rank = RankOf(player);
  if (rank.IsSalaryGet) throw Refusal("Today's salary is claimed");
  rank.IsSalaryGet = true;
  Grant(player, {{Props::Gems, rank.Salary}});
});

}  // namespace
}  // namespace Sandbox
