#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Progress.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"

// The main quests come one at a time, in the order of their ids.
namespace Sandbox {
namespace {

struct QuestChain {
  int32_t current = 10001;  // past the table's end when all are claimed
  FIELDS(current)
};

int32_t& CurrentQuestId(Player& player) { return player.Own<QuestChain>("Quests").current; }

bool HasClearedCampaign(Player& player) {
  auto last = ConfigManager::Instance().GetLastConfig<AdventureLevelConfig>();
  return player.data.GameData->AdventureLevelId > last->Id;
}

// A quest that introduces a feature also counts what the player has done there before, because
// the day's tries or the materials may be used up by then.
int32_t ProgressAtStart(Player& player, const TaskConfig& row) {
  using enum TaskTypeEnum;
  constexpr TaskTypeEnum kChores[] = {KillMonsterTimes, BuildEquipmentTimes, SellEquipmentTimes,
                                      SellEquipmentGolds, AdventureEnterTimes};
  if (row.TaskType == AdventureEnterTimes && HasClearedCampaign(player))
    return row.TaskRequestValue;
  if (std::ranges::count(kChores, row.TaskType)) return 0;
  return std::min(ProgressOf(player, row.TaskType, row.TaskExtra), row.TaskRequestValue);
}

// The first quests teach the game, so they come even when they are done.
bool IsPassedOver(Player& player, const TaskConfig& row) {
  using enum TaskTypeEnum;
  constexpr int32_t kLastLesson = 10030;
  constexpr TaskTypeEnum kGoals[] = {AdventureLevel, AdventureEnterTimes, DungeonLevel,
                                     BuildEquipmentLevel, QualityEquipmentCount};
  return row.Id > kLastLesson && std::ranges::count(kGoals, row.TaskType) &&
         ProgressAtStart(player, row) == row.TaskRequestValue;
}

// The quest also brings the rewards of those that were passed over before it.
Ptr<GameTask> MakeQuest(Player& player, const TaskConfig& row, const Items& passedOver) {
  auto quest =
      New<GameTask>(row.Id, ProgressAtStart(player, row), row.TaskRequestValue, kEmpty, kEmpty);
  Items rewards = ItemsOf(row.PropsIds, row.PropsCount);
  AddItems(rewards, passedOver);
  for (auto& item : rewards) {
    quest->PropsIds.push_back(item.Id);
    quest->PropsCount.push_back(int32_t(item.Count));
  }
  return quest;
}

void BeginQuest(Player& player, int32_t id) {
  Items passedOver;
  Ptr<TaskConfig> row = Lookup<TaskConfig>(id);
  for (; row && IsPassedOver(player, *row); row = Lookup<TaskConfig>(++id))
    AddItems(passedOver, ItemsOf(row->PropsIds, row->PropsCount));
  CurrentQuestId(player) = id;
  player.data.CurrentTask = row ? MakeQuest(player, *row, passedOver) : nullptr;
  player.Push("MainTask", player.data.CurrentTask);
}

// A player who had finished the chain goes on when the table has grown. When the table has changed
// a quest's goal, the quest begins anew unless it was finished, and keeps its promised reward.
Arrival resumeQuests([](Player& player) {
  if (!player.data.IsRoleInit) return;
  auto& quest = player.data.CurrentTask;
  if (!quest) return BeginQuest(player, CurrentQuestId(player));
  auto& row = Lookup<TaskConfig>(quest->TaskId);
  if (!row || quest->TaskRequestValue == row->TaskRequestValue) return;
  bool isFinished = quest->CurrentValue >= quest->TaskRequestValue;
  quest->CurrentValue = isFinished ? row->TaskRequestValue : ProgressAtStart(player, *row);
  quest->TaskRequestValue = row->TaskRequestValue;
  player.Push("MainTask", quest);
});

// After the campaign's last level there is nothing left to fight.
Progressed finishFights([](Player& player, TaskTypeEnum type, int64_t) {
  auto& quest = player.data.CurrentTask;
  if (type != TaskTypeEnum::AdventureLevel || !quest || !HasClearedCampaign(player)) return;
  auto& row = Lookup<TaskConfig>(quest->TaskId);
  if (!row || row->TaskType != TaskTypeEnum::AdventureEnterTimes) return;
  quest->CurrentValue = quest->TaskRequestValue;
  player.Push("MainTask", quest);
});

// The veteran has claimed every quest up to the one that asks for its level. The next one begins
// on arrival, because its progress may depend on what the other features give the veteran.
Veteran veteransQuests([](Player& player) {
  for (auto& row : ConfigManager::Instance().GetList<TaskConfig>()) {
    if (row->TaskType != TaskTypeEnum::MainLevel || row->TaskRequestValue < Veteran::kLevel)
      continue;
    CurrentQuestId(player) = row->Id + 1;
    player.data.CurrentTask = nullptr;
    break;
  }
  constexpr int32_t kVeteransKills = 3900;
  for (auto deed : {TaskTypeEnum::KillMonsterTimes, TaskTypeEnum::BuildEquipmentTimes,
                    TaskTypeEnum::SellEquipmentTimes})
    player.data.Counter[deed] = kVeteransKills;
});

Command claimQuest("GetMainTaskReward", [](Player& player, int32_t id) {
  auto quest = player.data.CurrentTask;
  if (!quest || quest->TaskId != id) throw Refusal("This quest isn't open");
  if (quest->CurrentValue < quest->TaskRequestValue) throw Refusal("This quest isn't finished");
  Grant(player, ItemsOf(quest->PropsIds, quest->PropsCount));
  BeginQuest(player, id + 1);
});

Command shareTask("ShareTask",
                  [](Player& player) { CountProgress(player, TaskTypeEnum::ShareTimes); });

}  // namespace
}  // namespace Sandbox
