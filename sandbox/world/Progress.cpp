/*
 * Tells kinds whose value can be read from the player's data from kinds that must be counted.
 * StandingOf decides: where it returns none, its callers fall back to adding `count`, to the
 * stored counter or to 0. CountProgress passes an event through the counter, the main quest, the
 * rank's tasks and then the listeners. Because the counter comes first, a listener that calls
 * ProgressOf sees the new value.
 */
#include "sandbox/world/Progress.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "foundation/config/Hero.h"
#include "foundation/config/Progress.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Talent.h"
#include "sandbox/Player.h"
#include "sandbox/world/Sailors.h"

namespace Sandbox {
namespace {

// Returns none for a kind that is a deed.
std::optional<int32_t> StandingOf(Player& player, TaskTypeEnum type, int32_t leastQuality) {
  const GamePlayerData& data = player.data;
  const GameData& game = *data.GameData;
  // Having a case here is what makes a kind a standing. A missing record must give 0 and not none,
  // or the kind would be added up as a deed.
  switch (type) {
    case TaskTypeEnum::MainLevel: return game.Level;
    case TaskTypeEnum::MainStage: return data.UpgradeTask ? data.UpgradeTask->LevelTaskId : 0;
    // The stored id is one past the best cleared level, so 5 means that 4 is cleared.
    case TaskTypeEnum::AdventureLevel: return game.AdventureLevelId - 1;
    case TaskTypeEnum::BuildEquipmentLevel: return game.BuildingDeviceLevel;
    case TaskTypeEnum::QualityEquipmentCount:
      return int32_t(std::count_if(game.Equipments.begin(), game.Equipments.end(), [&](auto& worn) {
        return worn.second->Quality >= leastQuality;
      }));
    case TaskTypeEnum::StaffCount: return SailorsOf(player);
    // An id of 10003 gives 3, and one below 10000 gives 0 instead of a negative number.
    case TaskTypeEnum::ResDungeonLevel: return std::max(0, game.DungeonChallengeId - 10000);
    case TaskTypeEnum::DungeonLevel: return std::max(0, data.DungeonTowerMaxId - 1);
    case TaskTypeEnum::CreatOrEnterUnion: return data.UnionId.empty() ? 0 : 1;
    case TaskTypeEnum::IsDragonOn: return data.DragonData && data.DragonData->Deployed() ? 1 : 0;
    case TaskTypeEnum::ActiveTalentCount: return data.Talent ? data.Talent->CountObtained() : 0;
    case TaskTypeEnum::BattleTalentCount:
      return data.Talent ? int32_t(data.Talent->InBattleTalents.size()) : 0;
    default: return std::nullopt;
  }
}

// The sum is made in 64 bits and then capped: 2147483000 plus 1000 gives 2147483647.
int32_t AddWithoutOverflow(int32_t value, int64_t count) {
  return int32_t(std::min<int64_t>(value + count, std::numeric_limits<int32_t>::max()));
}

// Progress is never lost, and stops at the goal. Returns whether the task changed.
bool AdvanceTask(GameTask& task, std::optional<int32_t> standing, int64_t count) {
  // A standing replaces the old value, while a deed adds to it. With a goal of 10, a deed that
  // brings 5 to 8 stops at 10; a standing that falls from 8 to 6 changes nothing.
  int32_t reached = standing.value_or(AddWithoutOverflow(task.CurrentValue, count));
  reached = std::min(reached, task.TaskRequestValue);
  if (task.IsDone || reached <= task.CurrentValue) return false;
  task.CurrentValue = reached;
  return true;
}

void UpdateCounter(Player& player, TaskTypeEnum type, int64_t count) {
  int32_t before = player.data.Counter.Get(type);
  // Unlike a task's value, the counter follows a standing down as well as up.
  int32_t now = StandingOf(player, type, kFineQuality).value_or(AddWithoutOverflow(before, count));
  if (now == before) return;
  Map<TaskTypeEnum, int32_t> changed;
  changed[type] = player.data.Counter[type] = now;
  player.Push("UpdateCounter", changed);
}

void AdvanceMainQuest(Player& player, TaskTypeEnum type, int64_t count) {
  auto& quest = player.data.CurrentTask;
  if (!quest) return;
  auto& row = Lookup<TaskConfig>(quest->TaskId);
  if (!row || row->TaskType != type) return;
  // The least quality of worn pieces comes from the quest's row here, not from kFineQuality.
  if (AdvanceTask(*quest, StandingOf(player, type, row->TaskExtra), count))
    player.Push("MainTask", quest);
}

void AdvanceRankTasks(Player& player, TaskTypeEnum type, int64_t count) {
  auto& rank = player.data.UpgradeTask;
  if (!rank) return;
  bool changed = false;
  // Several tasks may ask for the same kind, so all are visited before the single push.
  for (auto& task : rank->Tasks) {
    auto& row = Lookup<LevelTaskListConfig>(task->TaskId);
    if (row && row->TaskType == type)
      changed |= AdvanceTask(*task, StandingOf(player, type, kFineQuality), count);
  }
  if (changed) player.Push("UpgradeTask", rank);
}

// Made at first use: listeners register before main, in no particular order.
std::vector<Progressed::Run>& ProgressListeners() {
  static std::vector<Progressed::Run> listeners;
  return listeners;
}

}  // namespace

// The function moves into the list, so it stays registered even when this object is gone.
Progressed::Progressed(Run run) { ProgressListeners().push_back(std::move(run)); }

void CountProgress(Player& player, TaskTypeEnum type, int64_t count) {
  UpdateCounter(player, type, count);
  AdvanceMainQuest(player, type, count);
  AdvanceRankTasks(player, type, count);
  for (auto& run : ProgressListeners()) run(player, type, count);
}

// Reads a standing afresh, since the counter holds it as of the last CountProgress and for fine
// quality only.
int32_t ProgressOf(Player& player, TaskTypeEnum type, int32_t leastQuality) {
  return StandingOf(player, type, leastQuality).value_or(player.data.Counter.Get(type));
}

int32_t StartingProgress(Player& player, TaskTypeEnum type, int32_t leastQuality) {
  return StandingOf(player, type, leastQuality).value_or(0);
}

}  // namespace Sandbox
