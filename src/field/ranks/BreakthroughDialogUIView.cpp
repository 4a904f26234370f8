/*
 * Runs the screen on which rank tasks are claimed and the next rank is started. updateUi compares
 * the player's record with shownRank and either rebuilds the rows or refreshes the unclaimed ones.
 * A claim goes to the server, and its answer starts one of two routines: the row drops into the
 * pot, or it clears from the stage. When the last task is done, the pill or the promotion button
 * appears, and both lead to ProcessCifu. That sets the action that starts the rise and then closes
 * the screen, at once for a pill and after the wings for a promotion.
 */
#include "field/ranks/BreakthroughDialogUIView.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/anim/Tween.h"
#include "field/FieldEvents.h"
#include "field/ranks/RankGains.h"
#include "field/ranks/Ranks.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Field.h"
#include "progress/Experience.h"
#include "progress/quests/GoToTask.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(BreakthroughDialogUI)

namespace {

constexpr size_t kTaskRows = 3;
constexpr Vec3 CenterPos4Task{0, -300, 0}, YaoLastPos{0, 120, 0}, kPotMouth{0, -100, 0};

// Where the visible rows stand, by their number.
constexpr Vec2 TaskPosDict[kTaskRows][kTaskRows] = {
    {{0, 320}}, {{-250, 235}, {250, 235}}, {{-350, 185}, {0, 320}, {350, 185}}};
// The same scheme for the rows before a promotion: the first index is the number of visible rows
// minus one, the second the place among them.
constexpr Vec2 TaskPosDict4JinSheng[kTaskRows][kTaskRows] = {
    {{0, 0}}, {{-250, -40}, {250, -40}}, {{-350, -50}, {0, 0}, {350, -50}}};

// The numeric type picks the text, so type 5 reads LevelTaskConfig/5_level_task_config_list_desc.
// A campaign target is turned into the title of its level, or into nothing if that level is
// unknown.
std::string DescribeRankTask(TaskTypeEnum type, int32_t target) {
  auto key = fmt::format("LevelTaskConfig/{}_level_task_config_list_desc", int32_t(type));
  if (type != TaskTypeEnum::AdventureLevel) return Localize(key, target);
  auto& level = Lookup<AdventureLevelConfig>(target);
  return Localize(key, level ? level->Title() : "");
}

}  // namespace

void BreakthroughDialogUIView::OnStart() {
  closeBtn->OnClick([this] { CloseBtnClick(); });
  pillBtn->OnClick([this] { ProcessCifu(); });
  jinshengBtn->OnClick([this] { ProcessCifu(); });
  QiSkel->State().onComplete.Add([this](auto&) { QiSkel->node->SetActive(false); });
  QiSkel->State().onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name == "come") ShowPill(0.4f);
  });
  // The end of the wings closes the screen the same way as the close button, which lets the action
  // set in ProcessCifu follow.
  promotionAnim->State().onComplete.Add([this](auto&) { CloseBtnClick(); });
  AddGlobalEvent(GameEventDef::EVENT_TITLE_MEN_CHANGED, [this] { updateUi(); });
  AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [this] {
    // No rank is shown under -1, so the next update rebuilds the rows even if the rank id is the
    // same after the data was loaded anew.
    shownRank = -1;
    updateUi();
  });
  Shows(GameEventDef::EVENT_GAME_EXP, [this] {
    bool isReady = IsExpBarFull(*Player().GameData);
    pillText->SetText(Localize(isReady ? "Ranks/take_pill" : "Ranks/exp_missing"));
    auto& rank = Player().UpgradeTask;
    // The hint about missing experience is hidden at the highest rank, where more experience would
    // not lead to another one.
    expNeeded->node->SetActive(!isReady && rank && !Ranks::IsHighest(*rank));
  });
  updateUi();
}

// A refresh leaves claimed rows, the pill and running animations alone, unless the rank is another
// one.
void BreakthroughDialogUIView::updateUi() {
  auto rank = Player().UpgradeTask;
  if (!rank) return;
  // Set before any row is touched, because RowAt picks the row names by it.
  IsJinsheng = rank->EndsWithPromotion();
  ShowHeader(*rank);
  // With 7 shown and 8 in the record, the exchange stores 8 and the rows are built anew; the next
  // update finds 8 on both sides and goes on to the loop.
  if (std::exchange(shownRank, rank->LevelTaskId) != rank->LevelTaskId) return initTasks(*rank);
  for (size_t index = 0; index < std::min(kTaskRows, rank->Tasks.size()); ++index)
    if (auto& task = rank->Tasks[index]; task && !task->IsDone) FillRow(RowAt(index), *task);
}

void BreakthroughDialogUIView::ShowHeader(const UpgradeTask& rank) {
  auto current = Lookup<LevelTaskConfig>(rank.LevelTaskId);
  auto next = Ranks::NextRowOf(rank);
  JinshengTab->SetActive(IsJinsheng);
  ZhiyaoTab->SetActive(!IsJinsheng);
  titleText->SetText(Localize(IsJinsheng ? "Common/rank" : "Common/antidote"));
  hintText->SetText(Localize(IsJinsheng ? "Ranks/promotion_hint" : "Ranks/pill_hint"));
  if (IsJinsheng) {
    currentCard->SetData(current);
    nextCard->SetData(next);
    bool isHighest = Ranks::IsHighest(rank);
    promotionArrow->SetActive(!isHighest);
    // SetData has just switched the card on if it got a row, and at the highest rank NextRowOf
    // returns the current row, so hiding it has to come afterwards.
    nextCard->node->SetActive(!isHighest);
    if (isHighest) hintText->SetText(Localize("Ranks/highest_rank"));
    Ranks::ShowInsignia(prizeIcon, next);
    return;
  }
  Ranks::ShowInsignia(currentIcon, current);
  Ranks::ShowInsignia(nextIcon, next);
  CurrentNameTitle->SetText(Ranks::NameOf(rank.LevelTaskId));
  NextNameTitle->SetText(Ranks::NameOf(next ? next->Id : 0));
  CurrentLevelText->SetText(Localize("Common/level_cap", rank.CurrentMaxLevel));
  NextLevelText->SetText(Localize("Common/level_cap", rank.NextMaxLevel));
}

// The two tabs have their own rows, such as TaskJingSheng0 and Task0. The name must exist in the
// view, since the result of Find is used unchecked.
TaskTimeTupo* BreakthroughDialogUIView::RowAt(size_t index) const {
  auto name = fmt::format("{}{}", IsJinsheng ? "TaskJingSheng" : "Task", index);
  return node->Find(name)->Get<TaskTimeTupo>();
}

// Rows start hidden and FillRow shows those still to be done or claimed, so a claimed task or an
// unused row leaves no gap in the layout.
void BreakthroughDialogUIView::initTasks(const UpgradeTask& rank) {
  for (size_t index = 0; index < kTaskRows; ++index) {
    TaskTimeTupo* row = RowAt(index);
    row->node->SetActive(false);
    if (index < rank.Tasks.size() && rank.Tasks[index]) FillRow(row, *rank.Tasks[index]);
  }
  LayOutRows();

  bool allDone = rank.AllCompleted();
  RewardContainer->SetActive(!allDone);
  pillBtn->node->SetActive(false);
  // Also called with false for a pill rank, which resets the promotion stage. It must follow the
  // line that hides RewardContainer, because at the highest rank it shows that container again for
  // the hint.
  ShowPromotionReady(allDone && IsJinsheng);
  if (allDone && !IsJinsheng) ShowPill(0);
}

// A task of unknown kind leaves the row as it was, which is hidden after initTasks. The row shows
// the first reward, while a claim hands all of them to the pop-up.
void BreakthroughDialogUIView::FillRow(TaskTimeTupo* row, const GameTask& task) {
  auto& kind = Lookup<LevelTaskListConfig>(task.TaskId);
  if (!kind) return;
  TaskTypeEnum type = kind->TaskType;
  auto& item = Lookup<PropsConfig>(task.PropsIds.empty() ? 0 : task.PropsIds[0]);
  row->SetData(DescribeRankTask(type, task.TaskRequestValue), item ? item->Icon : "",
               std::to_string(task.PropsCount.empty() ? 0 : task.PropsCount[0]));
  if (item) row->SetFrame(item->Border);
  if (task.IsDone) return row->IsClaimed();

  row->node->SetActive(true);
  row->node->SetLocalScale(1);
  if (task.CurrentValue >= task.TaskRequestValue) {
    // A refresh finds isFinish set on a row that is already claimable and does not start its fade
    // a second time.
    if (!row->isFinish) row->repeatFadeAnim();
    row->IsFinished();
    // The task is captured by copy, so a later tap does not depend on the record it came from.
    row->SetTap([this, row, task] { ClaimTask(row, task); });
    return;
  }
  // The target of a campaign task is the id of a level, not a count.
  bool isCount = type != TaskTypeEnum::AdventureLevel;
  // A campaign task aimed at level id 305 shows 0 of 1 instead of a share of 305; a count of 3 out
  // of 10 fills the bar to 0.3.
  int32_t reached = isCount ? task.CurrentValue : 0, goal = isCount ? task.TaskRequestValue : 1;
  row->Progressing(float(reached) / float(std::max(1, goal)), Utils::ProgressText(reached, goal));
  row->SetTap([this, type] { GoToTask(type); });
}

// The rows that are left after a claim stay where they are, for the next tap.
void BreakthroughDialogUIView::LayOutRows() {
  std::vector<Node*> rows;
  for (size_t index = 0; index < kTaskRows; ++index)
    if (RowAt(index)->node->ActiveSelf()) rows.push_back(RowAt(index)->node);
  for (size_t index = 0; index < rows.size(); ++index) {
    // If rows 0 and 2 are visible, the entry for two rows is used and they stand at x -250 and
    // 250. With no visible row the loop does not run, so the size minus one is never taken from
    // zero.
    Vec2 place = (IsJinsheng ? TaskPosDict4JinSheng : TaskPosDict)[rows.size() - 1][index];
    rows[index]->SetLocalPosition({place.x, place.y, 0});
  }
}

void BreakthroughDialogUIView::GoToTask(TaskTypeEnum type) {
  CloseBtnClick();
  ::GoToTask(type, {"DragonMasterMainUIContext"});
}

void BreakthroughDialogUIView::ClaimTask(TaskTimeTupo* row, const GameTask& task) {
  auto showClaim = WhileOpen([this, row] {
    row->IsClaimed();
    row->ShowFloatRewards();
    Ranks::PlayRewardSound();
    // Read when the answer arrives, not at the tap, so that of several claims under way the one
    // that completes the rank gets the big finish.
    bool allDone = Player().UpgradeTask && Player().UpgradeTask->AllCompleted();
    Start(IsJinsheng ? ClearFromStage(row->node, allDone) : DropIntoPot(row->node, allDone));
  });
  // A player who has left the screen sees the reward in a pop-up.
  RewardList reward{task.PropsIds, task.PropsCount};
  // The reward is copied in, because this may run after the screen and its rows are gone.
  auto onClaimed = [screen = Ref(this), reward, showClaim]() mutable {
    if (!screen) ShowRewards(reward);
    showClaim();
  };
  Commands::GetUpgradeTaskReward(task.TaskId, onClaimed);
}

Routine BreakthroughDialogUIView::DropIntoPot(Node* row, bool allDone) {
  co_await Seconds(0.1);
  Tween::Scale(row, 0, 0.2f);
  Tween::LocalPosition(row, CenterPos4Task, 0.2f);
  co_await Seconds(allDone ? 0.2 : 0.3);
  row->SetActive(false);
  GuoSkel->State().Play(0, allDone ? "hit2" : "hit", false);
  GuoSkel->State().Queue(0, "idle", true, allDone ? 1.4f : 0.3f);
  // The last vapour brings the pill, so a claim that lands after it must not replace it.
  if (allDone || QiSkel->State().Playing(0) != "appear4" || !QiSkel->node->ActiveSelf()) {
    QiSkel->node->SetActive(true);
    QiSkel->State().Play(0, allDone ? "appear4" : "appear2", false);
  }
}

Routine BreakthroughDialogUIView::ClearFromStage(Node* row, bool allDone) {
  Undisturbed animation;
  co_await Seconds(0.1);
  Tween::Scale(row, 0, 0.2f);
  co_await Seconds(0.2);
  row->SetActive(false);
  if (!allDone) co_return;

  RewardContainer->SetActive(false);
  SwitchScreen->SetActive(true);
  // Sweeps from 3000 below to 3000 above in three seconds. The stage changes one second in, during
  // the sweep and not after it.
  SwitchScreen->SetLocalPosition({SwitchScreen->LocalPosition().x, -3000, 0});
  Tween::LocalY(SwitchScreen.Get(), 3000, 3).OnComplete([this] { SwitchScreen->SetActive(false); });
  co_await Seconds(1);
  ShowPromotionReady(true);
}

void BreakthroughDialogUIView::ShowPill(float seconds) {
  Node* pill = pillBtn->node;
  RewardContainer->SetActive(false);
  pill->SetActive(true);
  pill->SetLocalScale(0);
  pill->SetLocalPosition(kPotMouth);
  YaoSkel->State().Play(0, "idle2", true);
  // Zero seconds comes from initTasks, when the pill is already earned: the tweens are finished at
  // once and it stands in place. The vapour passes 0.4 and lets it grow out of the pot.
  for (Tween each :
       {Tween::Scale(pill, 1, seconds), Tween::LocalPosition(pill, YaoLastPos, seconds)})
    if (seconds == 0) each.Finish();
}

void BreakthroughDialogUIView::ShowPromotionReady(bool ready) {
  JinshengBg->SetSprite(ready ? "JinSheng_2" : "JinSheng_1");
  prizeIcon->node->SetActive(!ready);
  roleTarget->SetActive(ready);
  // The highest rank keeps its hint in place of the button.
  bool isHighest = Player().UpgradeTask && Ranks::IsHighest(*Player().UpgradeTask);
  jinshengBtn->node->SetActive(ready && !isHighest);
  if (ready && isHighest) RewardContainer->SetActive(true);
}

void BreakthroughDialogUIView::ProcessCifu() {
  auto& rank = Player().UpgradeTask;
  if (!rank) return;
  // Asked first, so a second tap cannot set up another request while the answer to the last one is
  // pending.
  if (Ranks::IsRising()) return Toast::Show("Ranks/rising");
  if (!IsExpBarFull(*Player().GameData)) return Toast::Show("Ranks/exp_missing");
  if (Ranks::IsHighest(*rank)) return Toast::Show("Ranks/highest_rank");

  // Who goes back while the wings of a promotion unfold only skips them.
  Context->CloseAction = [] {
    Events.Raise(GameEventDef::EVENT_SHOW_CIFU_ANIM);
    Ranks::Rise();
  };
  if (!IsJinsheng) return CloseBtnClick();
  jinshengBtn->node->SetActive(false);
  promotionAnim->node->SetActive(true);
  promotionAnim->State().Play(0, "animation", false);
  Ranks::PlayRewardSound();
}

// Also the way out after the wings, before going to a task and after taking the pill, so the event
// is pushed in those cases too.
void BreakthroughDialogUIView::CloseBtnClick() {
  Close();
  EventManager::PushEventClickBackHome("antidote");
}
