#include "progress/quests/TaskManager.h"

#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Toggle.h"
#include "foundation/config/Progress.h"
#include "progress/quests/DelayToInvoke.h"
#include "progress/quests/TaskKinds.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

void TaskManager::OnSingletonInit() {
  UIManager::Instance().BeforeChange = [] { Instance().ClearCurTargetAndListener(); };
  Pressable::BeforeTap = [this](const Pressable& tapped) {
    // A finger may still tap where it has asked for the way.
    bool isMeant = StrayTaps::WasAimed() || !IsShowingTheWay();
    if (Cur_target && Cur_target.Get() != &tapped && isMeant) ClearCurTargetAndListener();
  };
}

void TaskManager::Dispose() {
  Pressable::BeforeTap = nullptr;
  Singleton::Dispose();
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

bool TaskManager::IsShowingTheWay() const {
  constexpr double kLongestLook = 3;
  return IsGuiding() && (!Cur_target || Time::Real() - guidingSince < kLongestLook);
}

void TaskManager::GuideTo(Pressable& control, std::function<void()> onTap) {
  ClearCurTargetAndListener();
  UIManager::Instance().ShowHollowOutMask(control.node);
  Cur_target = &control;
  guidingSince = Time::Real();
  if (auto* button = dynamic_cast<Button*>(&control)) Cur_onClickListener = button->OnClick(onTap);
  if (auto* tab = dynamic_cast<Toggle*>(&control))
    Cur_onClickListener = tab->OnChange([onTap](bool) { onTap(); });
  ActionRoutine = DelayToInvoke::StartRoutine(EndGuideWithTarget());
}

Routine TaskManager::EndGuideWithTarget() {
  auto isLost = [this] {
    return !Cur_target || !Cur_target->Active() || !Cur_target->Interactable();
  };
  co_await Until(isLost);
  ClearCurTargetAndListener();
}

void TaskManager::ClearCurTargetAndListener() {
  UIManager::Instance().ClearHollowOutArea();
  if (auto* button = dynamic_cast<Button*>(Cur_target.Get()))
    button->RemoveClick(Cur_onClickListener);
  if (auto* tab = dynamic_cast<Toggle*>(Cur_target.Get())) tab->RemoveChange(Cur_onClickListener);
  Cur_target = nullptr;
  DelayToInvoke::StopRoutine(ActionRoutine);
}
