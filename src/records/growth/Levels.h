#pragma once

#include "records/Lookup.h"

// Returns a level's row in a table of the hero's or the forge's levels.
template <class Row>
const Ptr<Row>& LookupLevel(int32_t level) {
  constexpr int32_t kLevelZero = 10000;
  return Lookup<Row>(kLevelZero + level);
}

// Stage 3 of the hero's ranks is the row 20003 of LevelTaskConfig.
constexpr int32_t kRankOfStageZero = 20000;
