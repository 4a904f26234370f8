#pragma once

#include "records/Activities.h"
#include "sandbox/world/Items.h"

// The tasks of the trial and of the rank race.
namespace Sandbox {

using EventTasks = List<Ptr<SevenDayActivityTaskItemData>>;

// The activity's tasks, whose deeds count from now.
EventTasks BeginEventTasks(const Player& player, int32_t activityId);
// Grants and returns the rewards of all tasks that are finished. Refuses when there are none.
Items ClaimEventTasks(Player& player, const EventTasks& tasks);

}  // namespace Sandbox
