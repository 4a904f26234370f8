#pragma once

#include <functional>

#include "engine/scene/Routine.h"

namespace Utils {

// Runs the action after each midnight of the device, since a screen that is left open would go on
// showing the old day's counts. It ends with its host.
RoutineHandle OnMidnight(Component* host, std::function<void()> action);

}  // namespace Utils
