/*
 * Draws the level marks of a map section, and runs an endless pulse on a node. A mark's Show picks
 * the pictures for its state and the treasure box for its reward. A section gathers its marks in
 * OnBind, so LevelItems can be filled in order only after binding. In the pulse, ShrinkUI and
 * ExpandUI start each other through completion callbacks.
 */
#include "features/campaign/AdventureChapterMapItem.h"

#include "engine/anim/Tween.h"
#include "features/campaign/ChapterRewardPopups.h"
#include "features/campaign/ChapterRewards.h"
#include "features/campaign/Levels.h"
#include "foundation/utils/TableTexts.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(AdventureChapterLevelItem)
COMPONENT_SOURCE(AdventureChapterMapItem)
COMPONENT_SOURCE(AdventureScaleAnimation)

namespace {

constexpr float kPulseSeconds = 0.3f, kPulsePause = 1;

// The setter reads the scale afresh and replaces one component, so that tweens on both axes can
// run at once without undoing each other.
Tween TweenScaleAlong(Node* node, int axis, float end) {
  auto get = [node, axis] { return node->LocalScale()[axis]; };
  auto set = [node, axis](float value) {
    Vec2 scale = node->LocalScale();
    scale[axis] = value;
    node->SetLocalScale(scale);
  };
  return Tween::To(node, get, set, end, kPulseSeconds).Ease(Ease::OutQuad);
}

}  // namespace

void AdventureChapterLevelItem::Show(const AdventureLevelConfig& level, State state,
                                     std::function<void()> onTap) {
  LevelText->SetText(LevelNumberOf(level));
  FinishObject->SetActive(state == State::Passed);
  FightingObject->SetActive(state == State::Current);
  UnFinishObject->SetActive(state == State::Ahead);
  if (state == State::Current) ClickBtn->OnClick(std::move(onTap));

  auto reward = Campaign::GetChapterReward(level.Id);
  // A level without a reward shows neither box; one with a reward shows exactly one of the two.
  GotTreasureBox->SetActive(reward && state == State::Passed);
  UnGotTreasureBox->node->SetActive(reward && state != State::Passed);
  UnGotTreasureBox->OnClick(
      [reward] { UIManager::Instance().Open<AdventureRewardsUIContext>(reward); });
}

void AdventureChapterMapItem::OnBind() {
  node->EachInChildren<AdventureChapterLevelItem>(
      [this](AdventureChapterLevelItem* mark) { LevelItems.push_back(mark); });
}

void AdventureChapterMapItem::HorizontalFlip() {
  constexpr Vec2 kMirrored{-1, 1};
  node->SetLocalScale(kMirrored);
  // The parts are mirrored a second time, which cancels the section's own mirroring: -1 * -1 = 1.
  for (auto& mark : LevelItems)
    for (Node* part : mark->node->Children()) part->SetLocalScale(kMirrored);
}

void AdventureScaleAnimation::ShrinkUI() {
  TweenScaleAlong(node, 1, 1.3f);
  TweenScaleAlong(node, 0, 1.2f).OnComplete([this] { ExpandUI(); });
}

void AdventureScaleAnimation::ExpandUI() {
  TweenScaleAlong(node, 0, 1).Ease(Ease::OutBounce);
  TweenScaleAlong(node, 1, 1);
  // The wait starts together with the tweens, so about 0.7 of its second is rest.
  Tween::Sequence(this).Wait(kPulsePause).OnComplete([this] { ShrinkUI(); });
}
