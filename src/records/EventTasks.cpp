#include "records/EventTasks.h"

#include <algorithm>

#include "foundation/config/Activities.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"

EventTaskProgress ProgressOfEventTask(const ActivityTaskConfig& row, int32_t startCounter,
                                      const GamePlayerData& player) {
  int64_t target = row.TaskRequestValue;
  auto isFine = [&](auto& worn) { return worn.second && worn.second->Quality >= row.TaskExtra; };
  switch (row.TaskType) {
    case TaskTypeEnum::MainStage:
      return {player.UpgradeTask && player.UpgradeTask->LevelTaskId >= target, 1};
    case TaskTypeEnum::AdventureLevel: return {player.GameData->AdventureLevelId > target, 1};
    // The tower begins anew each day, but what was cleared counts.
    case TaskTypeEnum::DungeonLevel:
      return {std::max(player.DungeonTowerLevelId, player.DungeonTowerMaxId) > target, 1};
    case TaskTypeEnum::BuildEquipmentLevel: return {player.GameData->BuildingDeviceLevel, target};
    case TaskTypeEnum::QualityEquipmentCount:
      return {std::ranges::count_if(player.GameData->Equipments, isFine), target};
    default:
      return {int64_t(player.Counter.Get(row.TaskType, startCounter)) - startCounter, target};
  }
}

bool IsTaskFinished(int32_t taskId, int32_t startCounter, const GamePlayerData& player) {
  auto& row = Lookup<ActivityTaskConfig>(taskId);
  return row && ProgressOfEventTask(*row, startCounter, player).IsFinished();
}

bool IsBoxTaskFinished(int32_t taskId, const SpecialboxData& box, const GamePlayerData& player) {
  auto& row = Lookup<ActivityTaskConfig>(taskId);
  return row && IsTaskFinished(taskId, box.StartCounters.Get(row->TaskType), player);
}

bool CanClaimEventTask(const SevenDayActivityTaskItemData& task, const GamePlayerData& player) {
  return !task.IsGetReward && IsTaskFinished(task.Id, task.StartCounter, player);
}

bool CanClaimTrialTarget(const TrialTargetConfig& row, int32_t points,
                         const Map<int32_t, bool>& taken) {
  return points >= row.RequestIntegral && !taken.Get(row.Id);
}
