#include "progress/quests/TaskManager.h"

#include "data/LocalDataManager.h"
#include "data/local/LocalData.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "progress/quests/DelayToInvoke.h"
#include "progress/quests/TaskKinds.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(TaskHandlerBind)

void TaskManager::OnSingletonInit() {
  UIManager::Instance().BeforeChange = [] { Instance().ClearCurTargetAndListener(); };
}

void TaskManager::Init() {
  if (taskRoot) return;
  taskRoot = Node::Make("TaskRoot");
  Scene::Keep(taskRoot.Get());
  initTaskHandler(LocalDataManager::Instance().LocalData->CurTaskId);
}

void TaskManager::initTaskHandler(int32_t taskId) {
  CurrentTask = Lookup<TaskConfig>(taskId);
  Handler handler = GetTaskHandler(taskId);
  if (!handler) return;
  Log::Info("TaskManager.Load TaskHandlerBind");
  CurrentTaskHandler = handler;
  Node::Make("TaskHandlerBind", taskRoot.Get())->Add<TaskHandlerBind>()->Handler = handler;
  Events.Raise(GameEventDef::EVENT_TASK_UPDATE);
}

void TaskManager::StartNextTask() {
  if (CurrentTaskHandler && CurrentTaskHandler->IsTaskCompleted())
    initTaskHandler(LocalDataManager::Instance().UpdateNextTask());
}

TaskManager::Handler TaskManager::GetTaskHandler(int32_t taskId) const {
  auto& row = Lookup<TaskConfig>(taskId);
  Handler handler = row ? GetTaskHandler(row->TaskType) : nullptr;
  if (handler) handler->HandleTask(row);
  return handler;
}

TaskManager::Handler TaskManager::GetTaskHandler(TaskTypeEnum taskType) const {
  const TaskKind* kind = FindTaskKind(taskType);
  return kind ? std::make_shared<BaseTaskHandler>(*kind) : nullptr;
}

void TaskManager::ClearCurTargetAndListener() {
  UIManager::Instance().ClearHollowOutArea();
  if (auto* button = dynamic_cast<Button*>(Cur_target.Get()))
    button->RemoveClick(Cur_onClickListener);
  if (auto* tab = dynamic_cast<Toggle*>(Cur_target.Get())) tab->RemoveChange(Cur_onClickListener);
  Cur_target = nullptr;
  DelayToInvoke::StopRoutine(ActionRoutine);
}

void TaskHandlerBind::OnStart() {
  if (!Handler) return;
  Handler->binder = this;
  Handler->Begin();
}

void TaskHandlerBind::OnDestroy() {
  if (Handler) Handler->End();
}
