#include <algorithm>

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

// A quest that introduces a feature also counts what the player has done there before, because
// the day's tries or the materials may be used up by then.
int32_t ProgressAtStart(Player& player, const TaskConfig& row) {
  using enum TaskTypeEnum;
  constexpr TaskTypeEnum kChores[] = {KillMonsterTimes, BuildEquipmentTimes, SellEquipmentTimes,
                                      SellEquipmentGolds};
  return std::ranges::count(kChores, row.TaskType)
             ? 0
             : ProgressOf(player, row.TaskType, row.TaskExtra);
}

void BeginQuest(Player& player, int32_t id) {
  CurrentQuestId(player) = id;
  Ptr<GameTask> quest;
  if (auto& row = Lookup<TaskConfig>(id)) {
    int32_t progress = ProgressAtStart(player, *row);
    quest = New<GameTask>(id, std::min(progress, row->TaskRequestValue), row->TaskRequestValue,
                          row->PropsIds, row->PropsCount);
  }
  player.data.CurrentTask = quest;
  player.Push("MainTask", quest);
}

// A player who had finished the chain goes on when the table has grown, and a quest begins anew
// when the table has changed its goal.
Arrival resumeQuests([](Player& player) {
  if (!player.data.IsRoleInit) return;
  auto& quest = player.data.CurrentTask;
  auto& row = Lookup<TaskConfig>(CurrentQuestId(player));
  bool hasChanged = quest && row && quest->TaskRequestValue != row->TaskRequestValue;
  if (!quest || hasChanged) BeginQuest(player, CurrentQuestId(player));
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
