#include "progress/quests/DelayToInvoke.h"

#include <utility>

#include "foundation/PersistentInstance.h"
#include "foundation/utils/Delays.h"

namespace {

class RoutineRunner : public Component {
  COMPONENT(RoutineRunner, Component)
};
COMPONENT_SOURCE(RoutineRunner)

RoutineRunner* Runner() { return &PersistentInstance<RoutineRunner>("DelayToInvoke"); }

}  // namespace

RoutineHandle DelayToInvoke::DelayToInvokeBySecond(std::function<void()> action,
                                                   float delaySeconds) {
  if (!action) return {};
  return Utils::DelayInvoke(Runner(), delaySeconds, std::move(action));
}

RoutineHandle DelayToInvoke::StartRoutine(Routine routine) {
  return Runner()->Start(std::move(routine));
}

void DelayToInvoke::StopRoutine(RoutineHandle& handle) { std::exchange(handle, {}).Stop(); }
