#include "progress/quests/BaseTaskHandler.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Numbers.h"
#include "progress/UnlockItem.h"
#include "progress/quests/DelayToInvoke.h"
#include "progress/quests/TaskKinds.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/widgets/PriceLabel.h"

namespace {

constexpr int32_t kGuideOfTypeZero = 10001;
constexpr float kSecondsBetweenSteps = 0.4f;

// Returns whether the target is a button of the main screen and another screen lies above it.
bool IsCovered(const Node& target) {
  auto& screens = UIManager::Instance().Contexts();
  return !screens.empty() && std::ranges::none_of(screens, [&](const Ref<UIContext>& screen) {
    return screen && target.IsUnder(screen->node);
  });
}

}  // namespace

Ptr<TaskGuideConfig> FindTaskGuide(TaskTypeEnum type) {
  return Lookup<TaskGuideConfig>(kGuideOfTypeZero + int32_t(type));
}

TaskTypeEnum BaseTaskHandler::HandleTaskType() const { return kind.type; }

std::string BaseTaskHandler::GetTaskDesc() const { return kind.describe(*this); }

std::string BaseTaskHandler::GetTaskProgressDesc() const {
  if (kind.isSingleStep) return IsTaskCompleted() ? "1/1" : "0/1";
  return Utils::ProgressText(CurrentTargetValue, TaskRequestValue);
}

float BaseTaskHandler::GetTaskProgress() const {
  if (IsTaskCompleted()) return 1;
  if (kind.isSingleStep || CurrentTargetValue <= 0) return 0;
  return float(CurrentTargetValue) / float(TaskRequestValue);
}

void BaseTaskHandler::ActionToTask() const {
  if (kind.action) return kind.action();
  StartTaskGuide();
}

bool BaseTaskHandler::LeadsToStrike() const {
  auto guide = FindTaskGuide(kind.guide ? kind.guide() : kind.type);
  return guide && !guide->GuidePos.empty() && guide->GuidePos[0] == "Egg";
}

void BaseTaskHandler::StartTaskGuide() const {
  if (kind.isDoneByAutoMode && QuestHooks::IsAutoForging()) {
    StopTaskGuide();
    return Toast::Show("Field/auto_does_quest");
  }
  if (auto guide = FindTaskGuide(kind.type)) TaskGuide(guide, 0);
}

void BaseTaskHandler::StopTaskGuide() { TaskManager::Instance().ClearCurTargetAndListener(); }

void BaseTaskHandler::TaskGuide(const Ptr<TaskGuideConfig>& guide, size_t step) {
  StopTaskGuide();
  Log::Info("*** TaskGuide GuideIndex : {}", step);
  Log::Info("*** TaskGuide TaskType : {}", guide->TaskType);
  if (step >= guide->GuidePos.size()) return;
  Node* target = Scene::Find(guide->GuidePos[step]);
  auto* control = target ? target->Get<Pressable>() : nullptr;
  if (!control) return;
  // Nobody is led to a button that can't be pressed.
  if (auto* lock = target->Get<UnlockItem>(); lock && !lock->IsUnlock()) return lock->ExplainLock();
  if (!control->Interactable() || IsCovered(*target)) return;

  // Who can't pay the price on the button is led to where the missing item is found.
  auto* price = target->GetInChildren<PriceLabel>();
  if (price && price->node->Active() && !price->RequireCost()) return;

  TaskManager::Instance().GuideTo(*control, [step, guide] { TagetClick(step, guide); });
}

void BaseTaskHandler::TagetClick(size_t step, const Ptr<TaskGuideConfig>& guide) {
  StopTaskGuide();
  if (step + 1 >= guide->GuidePos.size()) return;
  TaskManager::Instance().ActionRoutine = DelayToInvoke::DelayToInvokeBySecond(
      [step, guide] { TaskGuide(guide, step + 1); }, kSecondsBetweenSteps);
}
