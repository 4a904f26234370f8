#pragma once

#include "engine/base/EventBus.h"
#include "progress/quests/BaseTaskHandler.h"

class TaskHandlerBind;

// Records the progress of the offline game's quest. Whoever shows quests is told of each record.
class LocalTaskHandler : public BaseTaskHandler {
 public:
  using BaseTaskHandler::BaseTaskHandler;
  ~LocalTaskHandler() { End(); }

  Ref<TaskHandlerBind> binder;

  // Between these two calls the handler records the progress that the client can see itself.
  void Begin();
  void End() { subscription.Unregister(); }
  // Records nothing before the player's state has come.
  void UpdateCurrentTargetValue(int64_t value);
  // Moves the quest chain on, and ends this handler's binding.
  void TaskCompleted();

 private:
  EventBus::Handle subscription;
};
