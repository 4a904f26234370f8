/*
 * Runs the chain of offline quests. A task id leads to its config row and kind, from which a
 * handler is made; TaskManager and a component on a new node both hold it. The component's start
 * and destruction begin and end the recording. LocalDataManager must be initialized before Init.
 */
#include "offline/LocalQuests.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "progress/quests/TaskKinds.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(TaskHandlerBind)

void LocalQuests::Init() {
  if (taskRoot) return;
  taskRoot = Node::Make("TaskRoot");
  Scene::Keep(taskRoot.Get());
  initTaskHandler(LocalDataManager::Instance().LocalData->CurTaskId);
}

void LocalQuests::initTaskHandler(int32_t taskId) {
  CurrentTask = Lookup<TaskConfig>(taskId);
  const TaskKind* kind = CurrentTask ? FindTaskKind(CurrentTask->TaskType) : nullptr;
  // Without a known task or kind, the previous handler stays the current one.
  if (!kind) return;
  Log::Info("TaskManager.Load TaskHandlerBind");
  auto handler = std::make_shared<LocalTaskHandler>(*kind);
  handler->HandleTask(CurrentTask);
  TaskManager::Instance().CurrentTaskHandler = handler;
  Node::Make("TaskHandlerBind", taskRoot.Get())->Add<TaskHandlerBind>()->Handler = handler;
  Events.Raise(GameEventDef::EVENT_TASK_UPDATE);
}

void LocalQuests::StartNextTask() {
  auto& shown = TaskManager::Instance().CurrentTaskHandler;
  // The saved id moves on only after the current handler reports completion.
  if (shown && shown->IsTaskCompleted())
    initTaskHandler(LocalDataManager::Instance().UpdateNextTask());
}

void TaskHandlerBind::OnStart() {
  if (!Handler) return;
  // The binder is set before Begin, as TaskCompleted uses it to destroy this node.
  Handler->binder = this;
  Handler->Begin();
}

void TaskHandlerBind::OnDestroy() {
  if (Handler) Handler->End();
}
