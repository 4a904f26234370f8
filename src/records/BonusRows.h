#pragma once

#include <vector>

#include "engine/base/Shared.h"

struct GiveBrawnConfig;

// What a player of this level can claim each day: a row for noon and one for the night.
std::vector<Ptr<GiveBrawnConfig>> BonusRowsAt(int32_t level);
