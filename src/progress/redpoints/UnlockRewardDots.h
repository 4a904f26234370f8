#pragma once

#include "engine/base/Shared.h"

struct UnlockRewardInfo;

// Tells the red point and the side panel which rewards for unlocked features are left.
void AnnounceUnlockRewards(const List<Ptr<UnlockRewardInfo>>& rewards);
