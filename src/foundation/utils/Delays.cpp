/*
 * Wraps an action in a routine that waits and starts it on the host, whose handle the caller gets
 * back.
 */
#include "foundation/utils/Delays.h"

#include "engine/scene/Component.h"

namespace {

// The action is taken by value, because the routine outlives the call that made it.
Routine Delayed(float seconds, std::function<void()> action) {
  co_await Seconds(seconds);
  action();
}

Routine Repeated(std::function<void()> action, float seconds) {
  while (true) {
    action();
    co_await Seconds(seconds);
  }
}

}  // namespace

RoutineHandle Utils::DelayInvoke(Component* host, float seconds, std::function<void()> action) {
  return host->Start(Delayed(seconds, std::move(action)));
}

RoutineHandle Utils::RepeatInvoke(Component* host, std::function<void()> action, float seconds) {
  return host->Start(Repeated(std::move(action), seconds));
}
