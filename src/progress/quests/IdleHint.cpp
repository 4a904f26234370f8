#include "progress/quests/IdleHint.h"

#include <utility>

#include "data/DataManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "progress/quests/TaskKinds.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(IdleHint)

namespace {

constexpr float kIdleSeconds = 5, kHintSeconds = 3, kRestSeconds = 30;

bool LeadsToStrikeOrRank(TaskTypeEnum type) {
  auto guide = FindTaskGuide(type);
  if (!guide || guide->GuidePos.empty()) return false;
  return guide->GuidePos[0] == "Egg" || guide->GuidePos[0] == "TuPoBtn";
}

bool IsMainQuestAdvancedByFighting() {
  auto& player = DataManager::Instance().ServerData;
  if (!player || !player->CurrentTask) return false;
  auto& row = Lookup<TaskConfig>(player->CurrentTask->TaskId);
  const TaskKind* kind = row ? FindTaskKind(row->TaskType) : nullptr;
  return kind && (kind->isDoneByAutoMode || kind->type == TaskTypeEnum::MainStage);
}

bool IsAutoModeDoingTheQuest() {
  if (!QuestHooks::IsAutoForging()) return false;
  auto& handler = TaskManager::Instance().CurrentTaskHandler;
  if (!handler) return true;
  return !handler->IsTaskCompleted() &&
         (LeadsToStrikeOrRank(handler->HandleTaskType()) || IsMainQuestAdvancedByFighting());
}

}  // namespace

void IdleHint::OnStart() {
  Events.Register(GameEventDef::EVENT_EGG_BOX_CLICK, this, [this] { ResetTaskGuideEgg(); });
}

void IdleHint::ResetTaskGuideEgg() {
  UnTapCount = 0;
  hasPointed = false;
  EndHint();
}

// By now the finger may belong to the guide of a quest.
void IdleHint::EndHint() {
  if (std::exchange(isPointing, false) && !TaskManager::Instance().Cur_target)
    UIManager::Instance().ClearHollowOutArea();
}

void IdleHint::CheckIsShouldTaskGuideEgg(bool isUnlockingOrGuiding, float interval) {
  // A screen that is still loading would open under the hint, whose control can't be tapped then.
  if (isUnlockingOrGuiding || !UIManager::Instance().Contexts().empty() ||
      TaskManager::Instance().Cur_target || IsAutoModeDoingTheQuest()) {
    UnTapCount = 0;
    hasPointed = false;
    return EndHint();
  }

  float idle = float(++UnTapCount) * interval;
  if (idle > kHintSeconds) EndHint();
  if (idle <= (hasPointed ? kRestSeconds : kIdleSeconds)) return;
  Point();
}

bool IdleHint::PointAtQuestBar() {
  auto* hint = Scene::Root()->GetInChildren<IdleHint>();
  return hint && hint->Point();
}

bool IdleHint::Point() {
  UnTapCount = 0;
  Node* bar = Scene::Find("TaskMenu");
  if (!bar || !bar->Get<Button>()) return false;
  // Below the bar's middle the finger would cover the hero's power.
  Node* label = bar->Find("goLabel", true);
  if (!label) label = bar->Find("TaskSkel", true);
  UIManager::Instance().PointAt(label ? label : bar);
  isPointing = hasPointed = true;
  return true;
}
