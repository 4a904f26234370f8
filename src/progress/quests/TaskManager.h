#pragma once

#include <memory>

#include "engine/base/Hook.h"
#include "engine/scene/Component.h"
#include "foundation/Singleton.h"
#include "progress/quests/BaseTaskHandler.h"

class Button;

// What the quests need from the battlefield. Supplied by field/.
namespace QuestHooks {

inline Hook<bool()> IsAutoForging;

}  // namespace QuestHooks

// Makes the handlers of quests, and holds the state of the quest guide. The progress that the
// player sees is the server's. A button that leads to a task does this:
//   if (auto handler = TaskManager::Instance().GetTaskHandler(type)) handler->ActionToTask();
class TaskManager : public Singleton<TaskManager> {
 public:
  using Handler = std::shared_ptr<BaseTaskHandler>;

  Handler CurrentTaskHandler;   // the quest bar's latest, and before that the bound one
  Ptr<TaskConfig> CurrentTask;  // the row of the quest that the device has reached

  // The button that the quest guide highlights, its listener there, and the step that is due.
  Ref<Pressable> Cur_target;  // a button or a tab
  int Cur_onClickListener = 0;
  RoutineHandle ActionRoutine;

  // Binds a handler for the quest id that is kept on the device. Later calls do nothing.
  void Init();
  void StartNextTask();

  // Both return a new handler, or none for an unknown quest or a type without handlers.
  Handler GetTaskHandler(int32_t taskId) const;
  Handler GetTaskHandler(TaskTypeEnum taskType) const;

  // Ends the quest guide. Every screen that opens or closes does so.
  void ClearCurTargetAndListener();

 private:
  friend class Singleton<TaskManager>;
  TaskManager() = default;
  void OnSingletonInit() override;

  void initTaskHandler(int32_t taskId);

  Ref<Node> taskRoot;
};

// Keeps a handler recording for as long as its node lives.
class TaskHandlerBind : public Component {
  COMPONENT(TaskHandlerBind, Component)
 public:
  TaskManager::Handler Handler;

 protected:
  void OnStart() override;
  void OnDestroy() override;
};
