#pragma once

#include <functional>

#include "engine/scene/Routine.h"

// Calls in game time, which end with the activity of their host.
namespace Utils {

// Once, in a later frame.
RoutineHandle DelayInvoke(Component* host, float seconds, std::function<void()> action);
// Now and after every delay.
RoutineHandle RepeatInvoke(Component* host, std::function<void()> action, float seconds);

}  // namespace Utils
