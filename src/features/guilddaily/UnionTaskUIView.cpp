/*
 * Shows the guild's tasks and a track of reward boxes, and claims the rewards of both. Load
 * fetches the record and keeps it in `guild`, from which ShowGuild draws the whole screen. Rows
 * and boxes share one Claim, which is told the command to send, how to mark the record and which
 * dot to clear.
 */
#include "features/guilddaily/UnionTaskUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/ads/AdManager.h"
#include "features/guilddaily/GuildDailyDots.h"
#include "features/guilddaily/GuildDailyRules.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Guild.h"
#include "progress/quests/GoToTask.h"
#include "progress/quests/TaskManager.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/common/Toast.h"
#include "ui/widgets/MarkedBar.h"

COMPONENT_SOURCE(UnionTaskListItem)
COMPONENT_SOURCE(UnionRewardBox)
SCREEN_SOURCE(UnionTaskUI)

void UnionTaskListItem::Show(const Ptr<UnionTaskData>& task) {
  TitleText->SetText(GuildDaily::TaskText(*task));
  RewardPropContainer->Show(task->Rewards, task->IsGetReward);
  GotContainer->SetActive(task->IsGetReward);
  GetContainer->SetActive(GuildDaily::CanClaimTask(task));
  // The way to the task is offered only while its reward is neither taken nor ready to take.
  GoContainer->SetActive(!task->IsGetReward && !GuildDaily::CanClaimTask(task));
  // A required value below 1 counts as 1, so the division never has a zero below the line. With 3
  // of 4 the slider stands at 0.75.
  progress->SetValue(float(task->CurrentValue) / float(std::max(task->RequestValue, 1)));
  for (Text* text : {GoContainerTipsText.Get(), GetContainerTipsText.Get()})
    text->SetText(Utils::ProgressText(task->CurrentValue, task->RequestValue));
}

void UnionRewardBox::Show(const UnionActivityData& step, int32_t activity) {
  ValueText->SetText(std::to_string(step.RequestActivity));
  ValueText->node->SetActive(!step.IsGetReward);
  BoxIcon->SetSprite(step.IsGetReward ? "chest_open" : "chest");
  CheckIcon->SetActive(step.IsGetReward);
  ShineImage->SetActive(GuildDaily::IsStepDue(step, activity));
  ClickListener->SetInteractable(!step.IsGetReward);
  RewardCotainer->Show(step.Rewards);
}

void UnionRewardBox::ShowPreview(bool isShown) {
  PopupContainer->SetActive(isShown);
  // The box goes last among its siblings, so that the boxes after it don't cover its popup.
  if (isShown) node->SetLast();
}

void UnionTaskUIView::OnStart() {
  AdManager::Instance().RegisterAdCallback([] { Toast::Show("Common/ad_display_failed"); }, {});
  tasks.OnTap("GoContainerBtn", [this](const Ptr<UnionTaskData>& task) { Go(*task); });
  // The tapped task isn't needed: the command takes no argument, and the marking works on the
  // whole record.
  tasks.OnTap("GetContainerBtn", [this](const Ptr<UnionTaskData>&) {
    Claim(Commands::GetUnionTaskReward, GuildDaily::MarkTasksClaimed,
          RedPointConst::Union_Task_Finished);
  });
  // `box` refers to an element of the member array, so the captured reference outlives the loop.
  for (auto& box : boxes) box->ClickListener->OnClick([this, &box] { OnBoxTapped(*box); });
  PopupClickPanel->OnClick([this] { HidePreviews(); });
  // The guide to an item's sources also leads here, where a player without a guild finds nothing.
  if (Player().UnionId.empty()) tasks.Show(List<Ptr<UnionTaskData>>());
  Asks([this] { Load(); });
}

// The ad manager is shared and outlives the screen, so the callback from OnStart has to be taken
// back here.
void UnionTaskUIView::Dispose() { AdManager::Instance().UnRegisterAdCallback(); }

void UnionTaskUIView::Load() {
  Commands::GetUnionTaskList(
      WhileOpen([this, request = ++lastRequest](const Ptr<UnionData>& reply) {
        // An outdated or empty reply leaves the record and the screen as they were.
        if (request != lastRequest || !reply) return;
        guild = reply;
        ShowGuild();
        GuildDaily::ClearIdleTaskDots(*guild);
      }));
}

void UnionTaskUIView::ShowGuild() {
  tasks.Show(GuildDaily::SortedTasks(guild->Tasks));
  auto steps = GuildDaily::SortedSteps(guild->Activities);
  TodayActivityValue->SetText(std::to_string(guild->DailyActivity));
  TaskProgressBar->SetFillAmount(FillBetweenMarks(guild->DailyActivity, steps,
                                                  &UnionActivityData::RequestActivity,
                                                  GuildDaily::kActivitySteps));
  float width = TaskProgressBar->node->Size().x;
  for (size_t i = 0; i < GuildDaily::kActivitySteps; ++i) {
    UnionRewardBox& box = *boxes[i];
    box.node->SetActive(i < steps.size());
    if (i >= steps.size()) continue;
    // The boxes stand at equal distances, whatever activity they require. If the track is 500 wide
    // and has five steps, the first box lies at 100 - 250 = -150 and the fifth at 250, the right
    // end.
    float part = float(i + 1) / float(GuildDaily::kActivitySteps);
    box.node->SetAnchoredPosition({width * part - width / 2, 0});
    box.Show(*steps[i], guild->DailyActivity);
  }
}

void UnionTaskUIView::OnBoxTapped(UnionRewardBox& box) {
  // A box whose reward is due claims on a tap. Another one opens its preview, along with the panel
  // that closes it on the next tap.
  if (box.IsDone())
    return Claim(Commands::GetUnionActivityReward, GuildDaily::MarkStepsClaimed,
                 RedPointConst::Union_Task_Reward);
  box.ShowPreview(true);
  PopupClickPanel->node->SetActive(true);
}

void UnionTaskUIView::HidePreviews() {
  for (auto& box : boxes) box->ShowPreview(false);
  PopupClickPanel->node->SetActive(false);
}

void UnionTaskUIView::Go(const UnionTaskData& task) {
  auto type = TaskTypeEnum(task.TaskType);
  // A type without a handler leads nowhere, so the player gets a toast and stays on this screen.
  if (!TaskManager::Instance().GetTaskHandler(type))
    return Toast::Show("GuildDaily/no_handler", task.TaskType);
  GoToTask(type, {"UnionTaskUIContext", "UnionMainUIContext"});
}

void UnionTaskUIView::Claim(const ClaimCommand& command, void (*markClaimed)(const UnionData&),
                            RedPointConst point) {
  auto onClaimed = [this, markClaimed] {
    // The record is marked first, so that ShowGuild can show the claimed state without waiting for
    // the reply to Load. `guild` must be set by then.
    markClaimed(*guild);
    ShowGuild();
    Load();
  };
  command(ShowRewardsThen(ClearingDot(point, WhileOpen(onClaimed))));
}
