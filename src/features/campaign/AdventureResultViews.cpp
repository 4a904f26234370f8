/*
 * Drives the two screens that end a campaign fight, one for victory and one for defeat. Both
 * connect their buttons on start. The close and next handlers first call Leave(), then run the
 * callback the opener has set, CloseAction2 or NextAction, and then log an event. The defeat
 * screen adds shortcuts, each of which also logs its use.
 */
#include "features/campaign/AdventureResultViews.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/campaign/Levels.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(AdventureSuccessUI)
SCREEN_SOURCE(AdventureFailuresUI)

namespace {

void HomeBtnClick() { UIManager::Instance().ClearUIAll(); }

// Takes the level from the player's current AdventureLevelId, not from the finished fight. An id
// without a row logs nothing.
void LogRechallenge() {
  auto& level = Lookup<AdventureLevelConfig>(Player().GameData->AdventureLevelId);
  if (!level) return;
  EventManager::PushEventWithCommon(
      "adven_rechallenge", {{"enemy_power", level->Power}, {"level_id", LevelNumberOf(*level)}});
}

}  // namespace

void AdventureSuccessUIView::OnStart() {
  BattleSuccessUIView::OnStart();
  HideBtn->OnClick([this] { CloseBtnClick(); });
  NextBtn->OnClick([this] { NextBtnClick(); });
  CloseBtn->OnClick(HomeBtnClick);  // after CloseBtnClick, which the base has connected
}

void AdventureSuccessUIView::CloseBtnClick() {
  Leave();
  CloseAction2();
  EventManager::PushEventWithCommon("adven_sure");
}

void AdventureSuccessUIView::NextBtnClick() {
  Leave();
  NextAction();
  EventManager::PushEventWithCommon("adven_next");
}

void AdventureFailuresUIView::OnStart() {
  HideBtn->OnClick([this] { CloseBtnClick(); });
  NextBtn->OnClick([this] { NextBtnClick(); });
  CloseBtn->OnClick(HomeBtnClick);
  ConnectShortcut(DragonBtn, &AdventureFailuresUIView::OnClickBtnDragon);
  ConnectShortcut(UpBtn, &AdventureFailuresUIView::OnClickBtnUp);
  ConnectShortcut(MakeBtn, &AdventureFailuresUIView::OnClickBtnMake);
  ConnectShortcut(CircleBtn, &AdventureFailuresUIView::OnClickBtnCircle);
  ShowShortcuts();
  // ShowShortcuts does not settle this button: it shows only while the circle feature is unlocked.
  CircleBtn->node->SetActive(Campaign::HasMagicCircle());
  resultSkeleton->State().Queue(0, "idle", true);
}

// The lambda copies the member pointer, as the parameter is gone by the time of a click. The
// shortcut runs first, then the shared event is logged.
void AdventureFailuresUIView::ConnectShortcut(Button* button,
                                              void (AdventureFailuresUIView::*shortcut)()) {
  button->OnClick([this, shortcut] {
    (this->*shortcut)();
    EventManager::ClickImproveStrength("adven_improve_strength");
  });
}

void AdventureFailuresUIView::CloseBtnClick() {
  Leave();
  CloseAction2();
  EventManager::PushEventWithCommon("adven_sure");
}

void AdventureFailuresUIView::NextBtnClick() {
  Leave();
  NextAction();
  LogRechallenge();
}

void AdventureFailuresUIView::ShowThatItWasClose() {
  advice->SetText(Localize("BattleResult/close_defeat"));
}

// With at least one upgrade waiting on the red point, the player is led there as by a task.
// Otherwise this closes as the close button does, CloseAction2 and "adven_sure" included, and
// opens the dungeon screen last, after whatever the callback has opened.
void AdventureFailuresUIView::OnClickBtnCircle() {
  auto upgrade = RedPointSystem::NameOf(RedPointConst::RoleInfo_MagicCircle_Upgrade);
  if (RedPointSystem::Instance().GetNode(upgrade)->PointNum() > 0)
    return LeaveForGuide(TaskTypeEnum::CircleUpgradeTime);
  CloseBtnClick();
  UIManager::Instance().OpenScreen("DungeonFazhenUIContext");
}
