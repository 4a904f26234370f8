#pragma once

#include <cstdint>

#include "engine/base/Hook.h"

namespace Toast {

// Shows how the player's power has changed. The feature that owns the toast supplies it.
inline Hook<void(int64_t from, int64_t to)> ShowBattleValue;

}  // namespace Toast
