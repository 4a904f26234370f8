#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "foundation/Singleton.h"
#include "offline/LocalTaskHandler.h"

// The offline game's chain of quests, whose id is kept on the device. The quests that the player
// sees are the server's.
class LocalQuests : public Singleton<LocalQuests> {
 public:
  Ptr<TaskConfig> CurrentTask;

  // Binds a handler for the current quest. Later calls do nothing.
  void Init();
  void StartNextTask();

 private:
  friend class Singleton<LocalQuests>;
  LocalQuests() = default;

  void initTaskHandler(int32_t taskId);

  Ref<Node> taskRoot;
};

// Keeps a handler recording for as long as its node lives.
class TaskHandlerBind : public Component {
  COMPONENT(TaskHandlerBind, Component)
 public:
  std::shared_ptr<LocalTaskHandler> Handler;

 protected:
  void OnStart() override;
  void OnDestroy() override;
};
