/*
 * Runs an action at each change of day by comparing the clock with a start time twice a second.
 */
#include "foundation/utils/Midnights.h"

#include "engine/scene/Component.h"
#include "foundation/utils/Times.h"

namespace {

Routine AwaitMidnights(std::function<void()> action) {
  while (true) {
    // The start is taken anew after each action, so that one midnight doesn't trigger it again.
    for (int64_t start = Utils::GetTimeSecond(); !Utils::IsNextDay(start, 1);)
      co_await Seconds(0.5);
    action();
  }
}

}  // namespace

RoutineHandle Utils::OnMidnight(Component* host, std::function<void()> action) {
  return host->Start(AwaitMidnights(std::move(action)));
}
