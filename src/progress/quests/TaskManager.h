#pragma once

#include <functional>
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

  // The button that the quest guide highlights, its listener there, and the wait for the end of the
  // step or for the next one.
  Ref<Pressable> Cur_target;  // a button or a tab
  int Cur_onClickListener = 0;
  RoutineHandle ActionRoutine;

  // Both return a new handler, or none for an unknown quest or a type without handlers.
  Handler GetTaskHandler(int32_t taskId) const;
  Handler GetTaskHandler(TaskTypeEnum taskType) const;

  bool IsGuiding() const { return Cur_target || ActionRoutine.Running(); }
  // Whether the player needs the screen for himself to see where the guide leads. It goes on
  // pointing after that, but holds nothing up.
  bool IsShowingTheWay() const;
  // Highlights a button or a tab, and calls back when the player taps it. The guide is over as soon
  // as he taps anything else, a screen opens or closes, or the control can't be tapped any more.
  void GuideTo(Pressable& control, std::function<void()> onTap);
  // Ends the quest guide.
  void ClearCurTargetAndListener();
  void Dispose() override;

 private:
  Routine EndGuideWithTarget();

  double guidingSince = 0;  // when it has last pointed at something

  friend class Singleton<TaskManager>;
  TaskManager() = default;
  void OnSingletonInit() override;
};
