#pragma once

#include "engine/base/EventBus.h"
#include "foundation/Analytics.h"

// The valley's income has been collected, so its red point can go out.
EVENT(EVENT_VALLEY_INCOME_TAKEN)

struct ValleyVersion;

namespace Valley {

// The version that the player has entered. It is read anew at each use.
const ValleyVersion& Version();
void EnterVersion(int32_t entry);  // an id of DoingListConfig
// For a player who comes by another way than the valley's own entry: enters the version that runs,
// unless the one that was entered last is still valid.
void EnterRunningVersion();

}  // namespace Valley

// Adds the player's level and power, and the valley's version.
void LogValleyAnalytics(const char* event, EventManager::Parameters parameters = kEmpty);

namespace Commands {

// Claims the rewards of the finished tasks, and logs that for analytics.
void GetDragonExploringTaskReward();

}  // namespace Commands
