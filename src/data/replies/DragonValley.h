#pragma once

#include "engine/base/Signal.h"

namespace Commands {

// Fires when the valley's income has been collected, so that its red point can go out.
inline Signal<> IncomeTaken;

// Claims the rewards of the finished tasks, and logs that for analytics.
void GetDragonExploringTaskReward();

}  // namespace Commands
