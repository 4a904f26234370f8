#pragma once

#include "foundation/config/Enums.h"

// The player's climb of the pillar that runs.
namespace PillarsClimbData {

// Returns whether the player's state holds a climb.
bool CheckIsFine();
bool IsGetReward(int32_t configId);
// Returns how far the counter has grown in this round.
int32_t GetCompleteCount(TaskTypeEnum type);
// Replaces the progress that the server has reported.
void SetCurValue(int32_t progress);

}  // namespace PillarsClimbData
