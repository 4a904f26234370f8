#pragma once

#include "ui/common/RewardList.h"

// Adds dragons of a kind. The reward has no item id, because a dragon's id is also that of some
// item.
void AddDragonReward(RewardList& rewards, int32_t kindId, int64_t count);
