#include "progress/redpoints/ActivityTasks.h"

#include "data/DataManager.h"
#include "foundation/config/Activities.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Player.h"

bool ActivityTasks::GetIsComplete(const Ptr<ActivityTaskConfig>& row, int32_t startCounter) {
  return row && ProgressOfEventTask(*row, startCounter, Player()).IsFinished();
}

bool ActivityTasks::checkTask(const Ptr<SevenDayActivityTaskItemData>& task) {
  return CanClaimEventTask(*task, Player());
}
