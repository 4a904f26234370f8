#pragma once

#include <functional>

#include "engine/scene/Routine.h"

// Delayed calls, measured in game time. They stop when their host is deactivated or destroyed.
namespace Utils {

// Runs the action once, at the earliest in the next frame.
RoutineHandle DelayInvoke(Component* host, float seconds, std::function<void()> action);
// Runs the action now and again after every delay.
RoutineHandle RepeatInvoke(Component* host, std::function<void()> action, float seconds);

}  // namespace Utils
