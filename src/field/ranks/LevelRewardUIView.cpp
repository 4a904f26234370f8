/*
 * Plays the level-up celebration from the level passed to OnShow to the level the player has at
 * the start. OnStart prepares hidden rows and then lets two things run side by side: the effect,
 * whose events count up the level and reveal the rows, and the countdown that closes the screen.
 * The close button stays locked until the last row is out.
 */
#include "field/ranks/LevelRewardUIView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Camera.h"
#include "field/ranks/BaseAttributeLabelView.h"
#include "field/ranks/Ranks.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"

COMPONENT_SOURCE(BaseAttributeLabelView)
SCREEN_SOURCE(LevelRewardUI)

void LevelRewardUIView::OnStart() {
  closeBtn->OnClick([this] { Close(); });
  closeBtn->SetInteractable(false);

  newLevel = Player().GameData->Level;
  FillRows();
  LevelText->SetText(level);
  shareLevel->SetText(newLevel);

  effect->State().onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name.find("updata") != event.name.npos) CountLevelUp();
    if (event.name.find("shuxin") != event.name.npos) Start(RevealRows());
  });
  effect->State().Play(0, "shengjifx", false);
  Start(CountDown());

  auto& rank = Player().UpgradeTask;
  EventManager::PushEvent("level_upgrade",
                          {{"title", Ranks::NameOf(rank ? rank->LevelTaskId : 0)}});
}

void LevelRewardUIView::FillRows() {
  for (Node* row : node->Find("Attrs")->Children()) row->SetActive(false);
  AddRow("Attr4", "Common/min_equip_des", level, newLevel);
  // Rising from 10 to 11 moves this upper bound from 12 to 13, and the lower one above from 10 to
  // 11.
  AddRow("Attr5", "Common/max_equip_des", level + 2, newLevel + 2);

  auto& left = LookupLevel<GameLevelConfig>(level);
  auto& reached = LookupLevel<GameLevelConfig>(newLevel);
  // Without both config rows the two equipment lines are still shown, since they come from the
  // levels alone.
  if (!left || !reached) return;
  AddRow("Attr0", "CharacterAttributes/attack", left->BaseAttack, reached->BaseAttack);
  AddRow("Attr1", "CharacterAttributes/defense", left->BaseDefense, reached->BaseDefense);
  AddRow("Attr2", "CharacterAttributes/life", left->BaseHp, reached->BaseHp);
  AddRow("Attr3", "CharacterAttributes/speed", left->BaseSpeed, reached->BaseSpeed);
}

void LevelRewardUIView::AddRow(const char* element, const char* label, int64_t before,
                               int64_t after) {
  // An unchanged value gets no row and takes no time in the reveal.
  if (before == after) return;
  Node* row = node->Find(element);
  row->Get<BaseAttributeLabelView>()->SetData(Localize(label), Utils::NumberToString(before),
                                              Utils::NumberToString(after));
  Attrs.push_back(row);
}

void LevelRewardUIView::CountLevelUp() {
  LevelText->SetText(newLevel);
  LevelText->node->SetLocalScale(5);
  // The new number starts five times as large and invisible, then shrinks and fades in along the
  // same curve.
  LevelText->SetAlpha(0);
  Tween::Scale(LevelText->node, 1, 0.6f).Ease(levelAnim->curve);
  Tween::Alpha(LevelText.Get(), 1, 0.6f).Ease(levelAnim->curve);
}

// The rows appear in the order they were added, 0.2 seconds apart; all six take 1.2 seconds.
Routine LevelRewardUIView::RevealRows() {
  for (auto& row : Attrs) {
    row->SetActive(true);
    row->SetLocalScale(0.85f);
    Tween::Scale(row, 1, 0.2f).Ease(Ease::OutBack);
    co_await Seconds(0.2);
  }
  closeBtn->SetInteractable(true);
}

Routine LevelRewardUIView::CountDown() {
  constexpr int32_t kSeconds = 4;  // the last row comes after two of them
  AutoCloseText->SetText(Localize("Common/auto_close_des", kSeconds));
  // The clock starts when the screen is actually seen. The loop then runs from 4 down to 0 with a
  // second before each text, so the screen closes five seconds later.
  co_await Display::UntilSeen();
  for (int32_t seconds = kSeconds; seconds >= 0; --seconds) {
    co_await Seconds(1);
    AutoCloseText->SetText(Localize("Common/auto_close_des", seconds));
  }
  Close();
}
