#pragma once

#include "engine/base/Shared.h"

struct ActivityTaskConfig;
struct SevenDayActivityTaskItemData;

namespace ActivityTasks {

// Returns whether the player's counter has grown by what the task asks since the task began.
bool GetIsComplete(const Ptr<ActivityTaskConfig>& row, int32_t startCounter);
// Returns whether the reward of a task of the trial or of the adventure ranking can be claimed.
bool checkTask(const Ptr<SevenDayActivityTaskItemData>& task);

}  // namespace ActivityTasks
