/*
 * Sets up the tasks of an event and pays out the finished ones in one claim. Each task stores its
 * counter's value at the start, and IsGetReward keeps it from being paid twice.
 */
#include "sandbox/handlers/events/EventTasks.h"

#include <map>

#include "foundation/config/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {

EventTasks BeginEventTasks(const Player& player, int32_t activityId) {
  EventTasks tasks = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<ActivityTaskConfig>())
    if (row->ActivityId == activityId)
      tasks.push_back(
          New<SevenDayActivityTaskItemData>(row->Id, player.data.Counter.Get(row->TaskType)));
  return tasks;
}

Items ClaimEventTasks(Player& player, const EventTasks& tasks) {
  // Equal items are merged: tasks that give 10 and 20 of one id make a single row of 30, and the
  // rows are sorted by id.
  std::map<int32_t, int64_t> totals;
  for (auto& task : tasks) {
    if (!CanClaimEventTask(*task, player.data)) continue;
    task->IsGetReward = true;
    for (auto& item : ItemsOf(Lookup<ActivityTaskConfig>(task->Id)->PropsIds))
      totals[item.Id] += item.Count;
  }
  if (totals.empty()) throw Refusal("No task is finished");
  Items rewards;
  for (auto [id, count] : totals) rewards.push_back({id, count});
  GrantAndShow(player, rewards);
  return rewards;
}

}  // namespace Sandbox
