#pragma once

#include "engine/base/Shared.h"

struct ActivityTaskConfig;
struct SevenDayActivityTaskItemData;

namespace ActivityTasks {

// Returns whether the player has done what the task asks.
bool GetIsComplete(const Ptr<ActivityTaskConfig>& row, int32_t startCounter);
// Returns whether the reward of a task of the trial or of the adventure ranking can be claimed.
bool checkTask(const Ptr<SevenDayActivityTaskItemData>& task);

}  // namespace ActivityTasks
