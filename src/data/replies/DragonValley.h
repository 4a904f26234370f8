#pragma once

#include "engine/base/EventBus.h"
#include "foundation/Analytics.h"

// The valley's income has been collected, so its red point can go out.
EVENT(EVENT_VALLEY_INCOME_TAKEN)

// Adds the player's level and power, and the valley's version.
void LogValleyAnalytics(const char* event, EventManager::Parameters parameters = kEmpty);

namespace Commands {

// Claims the rewards of the finished tasks, and logs that for analytics.
void GetDragonExploringTaskReward();

}  // namespace Commands
