#include "progress/quests/DelayToInvoke.h"

#include <utility>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/utils/Delays.h"

namespace {

class RoutineRunner : public Component {
  COMPONENT(RoutineRunner, Component)
};

RoutineRunner* Runner() {
  static Ref<RoutineRunner> runner;
  if (!runner) {
    runner = Node::Make("DelayToInvoke")->Add<RoutineRunner>();
    Scene::Keep(runner->node);
  }
  return runner.Get();
}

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
