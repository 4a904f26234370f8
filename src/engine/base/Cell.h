#pragma once

#include "engine/base/Reflect.h"

// A place on a tile map.
struct Cell {
  int32_t x = 0, y = 0, z = 0;
  FIELDS(x, y, z)

  bool operator==(const Cell&) const = default;
};
