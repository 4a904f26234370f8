#pragma once

#include <functional>

#include "engine/scene/Routine.h"

// Runs routines that belong to no screen, on a node that outlives the scenes.
namespace DelayToInvoke {

// Calls the action after that much game time, and in the next frame at the earliest.
RoutineHandle DelayToInvokeBySecond(std::function<void()> action, float delaySeconds);
RoutineHandle StartRoutine(Routine routine);
void StopRoutine(RoutineHandle& handle);

}  // namespace DelayToInvoke
