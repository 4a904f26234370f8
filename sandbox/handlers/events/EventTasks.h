#pragma once

#include <functional>

#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Tables.h"

// The tasks of an event are rows of ActivityTaskConfig. Each event keeps them in a record of its
// own, with the fields `Id`, `StartCounter` and `IsGetReward`.

namespace Sandbox {

// The activity's tasks, whose deeds count from now.
template <class Task>
List<Ptr<Task>> BeginEventTasks(const Player& player, int32_t activityId) {
  List<Ptr<Task>> tasks = kEmpty;
  for (auto& row : RowsWith(&ActivityTaskConfig::ActivityId, activityId))
    tasks.push_back(New<Task>(row->Id, player.data.Counter.Get(row->TaskType)));
  return tasks;
}

// Marks the tasks that are finished as claimed, and returns their rewards for the caller to grant.
template <class Task, class IsFinished>
Items TakeTaskRewards(const Player& player, const List<Ptr<Task>>& tasks, IsFinished isFinished) {
  Items rewards;
  for (auto& task : tasks) {
    if (task->IsGetReward || !std::invoke(isFinished, *task, player.data)) continue;
    task->IsGetReward = true;
    AddItems(rewards, ItemsOf(Lookup<ActivityTaskConfig>(task->Id)->PropsIds));
  }
  return rewards;
}

}  // namespace Sandbox
