#pragma once

namespace Commands {

// Claims the rewards of the finished tasks, and logs that for analytics.
void GetDragonExploringTaskReward();

}  // namespace Commands
