#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/ui/Slider.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "net/Hooks.h"
#include "net/commands/Field.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/RewardUIView.h"

namespace {

constexpr float kTapDelay = 0.1f;

// A server may mark the last quest as claimed instead of sending none. Others could use the same
// mark for a goal that is reached, so it counts only where no quest can follow.
bool IsLastOneClaimed(const GameTask& quest) {
  return quest.IsDone && !Lookup<TaskConfig>(quest.TaskId + 1);
}

// The quest bar. A tap claims the reward of a finished quest, or else leads to its target.
class TaskMeneUI : public UIView {
  COMPONENT(TaskMeneUI, UIView)
 protected:
  void OnStart() override {
    node->Get<Button>()->OnClick([this] {
      // A lesson that begins meanwhile mustn't be covered.
      Utils::DelayInvoke(this, kTapDelay, [this, isAsked = GuideManager::IsGuiding()] {
        if (isAsked || !GuideManager::IsGuiding()) onTaskReward();
      });
    });
    AddGlobalEvent(GameEventDef::EVENT_TASK_UPDATE, [this] { taskInfoUpdate(); });
    taskInfoUpdate();
  }

 private:
  void taskInfoUpdate() {
    CurrentTask = Player().CurrentTask;
    if (CurrentTask && IsLastOneClaimed(*CurrentTask)) CurrentTask = nullptr;
    node->SetActive(bool(CurrentTask));
    if (!CurrentTask) return;
    CurrentTaskHandler = TaskManager::Instance().GetTaskHandler(CurrentTask->TaskId);
    if (!CurrentTaskHandler) return;

    CurrentTaskHandler->TaskRequestValue = CurrentTask->TaskRequestValue;
    CurrentTaskHandler->CurrentTargetValue = CurrentTask->CurrentValue;
    TaskManager::Instance().CurrentTaskHandler = CurrentTaskHandler;
    ShowProgress(*CurrentTaskHandler);
    ShowFirstReward();
    // The hero's last swing may finish the quest after the tap that asked for the way.
    auto& guide = TaskManager::Instance();
    if (CurrentTaskHandler->IsTaskCompleted() && ledTo && ledTo == guide.Cur_target)
      guide.ClearCurTargetAndListener();
  }

  void ShowProgress(const BaseTaskHandler& handler) {
    bool isDone = handler.IsTaskCompleted();
    taskDesc->SetText(handler.GetTaskDesc());
    taskProgress->SetText(handler.GetTaskProgressDesc());
    taskProgress->SetColor(GetValue<Color>(isDone ? "textDone" : "textOpen"));
    taskProgressSlider->SetValue(handler.GetTaskProgress());
    taskProgressSliderBar->SetColor(GetValue<Color>(isDone ? "barDone" : "barOpen"));
    // The animator starts "passmission" when it is activated, so a refresh doesn't restart it.
    TaskSkel->SetActive(isDone);
    goLabel->SetActive(!isDone);
  }

  void ShowFirstReward() {
    RewardList rewards(CurrentTask->PropsIds, CurrentTask->PropsCount);
    props->node->SetActive(!rewards.empty());
    if (rewards.empty()) return;
    auto content = CellContent::Of(*rewards[0]);
    content.count = "×" + content.count;
    content.name.clear();
    props->Show(content);
  }

  void onTaskReward() {
    // The guide may open a screen, after which the bar could hold another handler.
    auto handler = CurrentTaskHandler;
    if (!handler || !CurrentTask) return;
    int32_t taskId = CurrentTask->TaskId;
    PushEventClickQuest(taskId);
    if (handler->IsTaskCompleted()) return ClaimReward();
    handler->ActionToTask();
    ledTo = TaskManager::Instance().Cur_target;
    PushEventClickQuest(taskId);
  }

  void ClaimReward() {
    // The next quest may arrive before or after the reply.
    Ptr<GameTask> quest = CurrentTask;
    if (quest->TaskId == claimedTaskId || isClaiming) return;
    isClaiming = true;
    auto onReply = WhileOpen([this, quest] {
      isClaiming = false;
      claimedTaskId = quest->TaskId;
      ShowRewards({quest->PropsIds, quest->PropsCount});
    });
    Commands::GetMainTaskReward(quest->TaskId, std::move(onReply),
                                WhileOpen([this](int32_t, const std::string& message) {
                                  isClaiming = false;
                                  NetHooks::ShowRefusal(message);
                                }));
  }

  static void PushEventClickQuest(int32_t taskId) {
    EventManager::Parameters parameters = kEmpty;
    parameters["task"] = std::to_string(taskId);
    EventManager::PushEventWithCommon("click_quest", parameters);
  }

  Ptr<GameTask> CurrentTask;
  TaskManager::Handler CurrentTaskHandler;
  int32_t claimedTaskId = 0;
  bool isClaiming = false;
  Ref<Pressable> ledTo;  // what the guide has pointed at
  Element<Text> taskDesc{this, "taskDesc"}, taskProgress{this, "taskProgress"};
  Element<PropsUI> props{this, "props"};
  Element<Node> TaskSkel{this, "TaskSkel"}, goLabel{this, "goLabel"};
  Element<Slider> taskProgressSlider{this, "taskProgressSlider"};
  Element<Image> taskProgressSliderBar{this, "fill"};
};
COMPONENT_SOURCE(TaskMeneUI)

}  // namespace
