#pragma once

#include "engine/base/Math.h"

// The rules of the alliance war's treasure map that both the screen and the server check.

constexpr int32_t kChestsOfTreasureMap = 5;  // that one player may claim

// Places count from the middle of the screen, to the right and up.
inline bool IsOnTreasureMap(Vec2 place) {
  return std::abs(place.x) < 500 && std::abs(place.y) < 700;
}
