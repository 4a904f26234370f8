#include "sandbox/world/Ranks.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "sandbox/Player.h"
#include "sandbox/world/Campaign.h"
#include "sandbox/world/Progress.h"

namespace Sandbox {
namespace {

// The first rank has one task, the second two, and every other three. A player who keeps pace has
// done them on reaching the rank's cap.
List<Ptr<GameTask>> TasksOfRank(Player& player, int32_t stage, int32_t cap) {
  List<Ptr<GameTask>> tasks;
  auto add = [&](TaskTypeEnum type, int32_t goal, int32_t item, int32_t count) {
    constexpr int32_t kFirstTaskRow = 10001;
    int32_t progress = std::min(StartingProgress(player, type), goal);
    tasks.push_back(New<GameTask>(kFirstTaskRow + int32_t(type), progress, goal,
                                  List<int32_t>{item}, List<int32_t>{count}));
  };
  add(TaskTypeEnum::MainLevel, cap, Props::Stamina, 20 + 10 * stage);
  if (stage < 2) return tasks;

  constexpr TaskTypeEnum kDeeds[] = {TaskTypeEnum::SellEquipmentTimes,
                                     TaskTypeEnum::BuildEquipmentTimes,
                                     TaskTypeEnum::KillMonsterTimes};
  // The level cap holds the hero back, so the campaign's goal is one for a far weaker hero.
  if (stage % 4 == 0)
    add(TaskTypeEnum::AdventureLevel, LastCampaignLevelFor(cap / 2), Props::Gems, 30 + 10 * stage);
  else
    add(kDeeds[stage % 3], 10 * stage, Props::Gems, 30 + 10 * stage);
  if (stage < 3) return tasks;

  if (stage % 2 == 1)
    add(TaskTypeEnum::BuildEquipmentLevel, cap / 5 - 1, Props::Hourglass, stage);
  else
    add(TaskTypeEnum::QualityEquipmentCount, std::min(stage, 9), Props::Hourglass, stage);
  return tasks;
}

}  // namespace

void BeginRank(Player& player, int32_t stage) {
  auto& data = player.data;
  auto& row = Lookup<LevelTaskConfig>(kRankOfStageZero + stage);
  bool isHighest = row->Id == ConfigManager::Instance().GetLastConfig<LevelTaskConfig>()->Id;
  int32_t nextStage = isHighest ? stage : stage + 1;
  auto& next = Lookup<LevelTaskConfig>(kRankOfStageZero + nextStage);

  auto rank = New<UpgradeTask>(row->Id, next->Id, row->MaxLevel, next->MaxLevel);
  rank->CurrentBase = New<LevelBaseAttribute>(GainsOfRank(stage));
  rank->NextBase = New<LevelBaseAttribute>(GainsOfRank(nextStage));
  rank->Tasks = TasksOfRank(player, stage, row->MaxLevel);
  rank->Salary = row->Salary;
  if (auto& left = data.UpgradeTask; left && left->IsSalaryGet) {
    rank->Salary = left->Salary;  // what was paid today
    rank->IsSalaryGet = true;
  }

  data.UpgradeTask = rank;
  data.GameData->Stage = stage;
  data.WearOutfitOfRank(stage);  // each rank has the outfit of its number
}

int32_t LevelCapOf(Player& player) {
  return Lookup<LevelTaskConfig>(kRankOfStageZero + player.data.GameData->Stage)->MaxLevel;
}

LevelBaseAttribute GainsOfRank(int32_t stage) {
  if (stage <= 1) return {};
  return {.BaseHp = 20 * stage, .BaseAttack = 2 * stage, .BaseDefense = stage, .BaseSpeed = stage};
}

}  // namespace Sandbox
