#include "progress/quests/TaskManager.h"

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "foundation/config/Progress.h"
#include "progress/quests/DelayToInvoke.h"
#include "progress/quests/TaskKinds.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

void TaskManager::OnSingletonInit() {
  UIManager::Instance().BeforeChange = [] { Instance().ClearCurTargetAndListener(); };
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
