#pragma once

#include "engine/base/Shared.h"
#include "engine/scene/Routine.h"

class PropsUI;

// Fills `first` and copies beside it with the counts by item id, then shows them one by one.
// Without rewards the cells' parent is hidden.
Routine RevealRewards(PropsUI* first, Map<int32_t, int32_t> rewards);
