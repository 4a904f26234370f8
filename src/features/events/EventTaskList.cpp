/*
 * Turns the server's task records into sorted rows, with progress worked out from the player's
 * present state, and shows them with their claim and go buttons. A tap on a claim button runs the
 * owner's OnClaim without naming the task.
 */
#include "features/events/EventTaskList.h"

#include "data/DataManager.h"
#include "features/eventwidgets/ActivityCells.h"
#include "foundation/config/Activities.h"
#include "progress/quests/GoToTask.h"
#include "progress/redpoints/ActivityTasks.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(EventTaskList)

std::vector<TaskRow> RowsOfEventTasks(const List<Ptr<SevenDayActivityTaskItemData>>& tasks) {
  std::vector<TaskRow> rows;
  for (auto& task : tasks) {
    auto& config = Lookup<ActivityTaskConfig>(task->Id);
    if (!config) continue;
    auto [done, target] = ProgressOfEventTask(*config, task->StartCounter, Player());
    auto state = TaskRow::State::Unfinished;
    if (ActivityTasks::checkTask(task)) state = TaskRow::State::Claimable;
    // Tested last, so that a claimed task wins over checkTask. Progress of 3 out of 10 then reads
    // 10, while 12 stays 12.
    if (task->IsGetReward) {
      state = TaskRow::State::Claimed;
      done = std::max(done, target);  // the tower begins anew each day
    }
    rows.push_back({task->Id, state, TitleOfTask(*config), done, target, config->PropsIds});
  }
  SortTaskRows(rows);
  return rows;
}

void EventTaskList::OnBind() {
  ElementHost::OnBind();
  // OnClaim is read at the tap, so the owner may set it after binding, but before the first tap:
  // calling an empty std::function throws.
  rows.OnTap("BtnReceive", [this](const TaskRow&) { OnClaim(); });
  rows.OnTap("BtnGo", [](const TaskRow& task) {
    GoToTask(Lookup<ActivityTaskConfig>(task.id)->TaskType,
             {"SevenDayActivityUIContext", "AdventureRankUIContext", "ActivityMainUIContext"});
  });
}

void EventTaskList::SetData(const List<Ptr<SevenDayActivityTaskItemData>>& tasks) {
  rows.Show(RowsOfEventTasks(tasks));
}
