#pragma once

#include <string_view>

#include "progress/redpoints/RedPointSystem.h"

// The number that a red point shows; 0 while it is dark.
inline int32_t DotsAt(std::string_view point) {
  return RedPointSystem::Instance().GetNode(point)->PointNum();
}
inline int32_t DotsAt(RedPointConst point) { return DotsAt(RedPointSystem::NameOf(point)); }
