#pragma once

#include <cstdint>

#include "engine/base/EventBus.h"
#include "engine/base/Hook.h"

namespace GameEventDef {

// The toast begins to count from the old power to the new one, and all other numbers that show the
// player's power count with it.
EVENT(EVENT_POWER_COUNTS, int64_t, int64_t)

}  // namespace GameEventDef

namespace Toast {

inline constexpr float kPowerCountSeconds = 0.5f;

// Shows how the player's power has changed. The feature that owns the toast supplies it.
inline Hook<void(int64_t from, int64_t to)> ShowBattleValue;

}  // namespace Toast
