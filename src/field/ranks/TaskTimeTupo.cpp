/*
 * Fills a task card and switches it between its three states. Progressing, IsFinished and
 * IsClaimed each go through ShowState, which stores the two flags and toggles the parts that
 * depend on them, and then set the text or tap that the state needs. The guide's hook reads the
 * same flags from outside, so a change of state has to go through ShowState to keep flags and
 * picture together.
 */
#include "field/ranks/TaskTimeTupo.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "progress/guide/GuideManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(TaskTimeTupo)

namespace {

const OnHook canClaimRankTask(GuideHooks::CanClaimRankTask, [](Node* button) {
  auto* card = button->GetInParents<TaskTimeTupo>();
  return card && card->isFinish && !card->isDone;
});

}  // namespace

void TaskTimeTupo::SetData(const std::string& desc, const std::string& icon,
                           const std::string& count) {
  DescText->SetText(desc);
  CountText->SetText("+" + count);
  FloatingRewardsText->SetText("+" + count);
  frame->node->SetActive(!icon.empty());
  // Without an icon both sprites keep what they had, behind the hidden frame.
  if (icon.empty()) return;
  Icon->SetSprite(icon);
  FloatingRewardsIcon->SetSprite(icon);
}

void TaskTimeTupo::SetTap(std::function<void()> action) {
  auto* button = node->GetInChildren<Button>();
  // OnClick adds a listener, so without this removal a second SetTap would leave both actions on
  // the button.
  button->RemoveClick(tapListener);
  tapListener = button->OnClick(std::move(action));
}

void TaskTimeTupo::ShowState(bool finished, bool done) {
  isFinish = finished;
  isDone = done;
  DoneContainer->SetActive(isDone);
  NotDoneContainer->SetActive(!isDone);
  LightBackground->SetActive(isFinish);
  reddot->SetActive(isFinish);
  progress->node->SetActive(!isFinish);
}

void TaskTimeTupo::Progressing(float aspect, const std::string& aspectStr) {
  ShowState(false, false);
  // An overshot goal, such as 7 of 5 with an aspect of 1.4, just fills the bar.
  progress->SetValue(std::clamp(aspect, 0.f, 1.f));
  StateText->SetText(aspectStr);
}

void TaskTimeTupo::IsFinished() {
  ShowState(true, false);
  StateText->SetText("");  // the claim button shows in its place
}

void TaskTimeTupo::IsClaimed() {
  ShowState(false, true);
  SetTap([] { Toast::Show("Ranks/rewards_received"); });
}

// The reward rises as a copy beside the card, so that hiding the card doesn't hide it.
void TaskTimeTupo::ShowFloatRewards() {
  LightBackground->SetActive(true);
  Node* reward = FloatingRewardsObject->Clone(node->Parent());
  reward->SetActive(true);
  reward->SetPosition(FloatingRewardsObject->Position());
  reward->SetLocalScale(0);
  Tween::Scale(reward, 1.2f, 0.5f);
  // The climb takes 4 seconds and the fade below only 2, so the copy is already invisible when it
  // is destroyed.
  Tween::LocalY(reward, reward->LocalPosition().y + 300, 4).OnComplete([reward] {
    reward->Destroy();
  });
  reward->EachInChildren<Graphic>(
      [](Graphic* part) { Tween::Alpha(part, 0, 2).Ease(Ease::InQuint); });
}

void TaskTimeTupo::repeatFadeAnim() {
  // Two yoyo loops are one swell and one return, so the text ends at the size it had.
  Tween::Scale(StateText->node, 1.2f, 0.3f).Loops(2, Loop::Yoyo);
}
