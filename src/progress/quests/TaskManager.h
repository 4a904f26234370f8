#pragma once

#include <memory>

#include "engine/base/Hook.h"
#include "engine/scene/Component.h"
#include "foundation/Singleton.h"
#include "progress/quests/BaseTaskHandler.h"

class Pressable;

// What the quests need from the battlefield. Supplied by field/.
namespace QuestHooks {

inline Hook<bool()> IsAutoForging;

}  // namespace QuestHooks

// Makes the handlers of quests, and holds the state of the quest guide. A button that leads to a
// task does this:
//   if (auto handler = TaskManager::Instance().GetTaskHandler(type)) handler->ActionToTask();
class TaskManager : public Singleton<TaskManager> {
 public:
  using Handler = std::shared_ptr<BaseTaskHandler>;

  Handler CurrentTaskHandler;  // the quest bar's latest

  // The button that the quest guide highlights, its listener there, and the step that is due.
  Ref<Pressable> Cur_target;  // a button or a tab
  int Cur_onClickListener = 0;
  RoutineHandle ActionRoutine;

  // Both return a new handler, or none for an unknown quest or a type without handlers.
  Handler GetTaskHandler(int32_t taskId) const;
  Handler GetTaskHandler(TaskTypeEnum taskType) const;

  bool IsGuiding() const { return Cur_target || ActionRoutine.Running(); }
  // Ends the quest guide. Every screen that opens or closes does so.
  void ClearCurTargetAndListener();

 private:
  friend class Singleton<TaskManager>;
  TaskManager() = default;
  void OnSingletonInit() override;
};
