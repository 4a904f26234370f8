#include "battle/results/BattleFailuresUIView.h"

#include "battle/BattleManager.h"
#include "data/DataManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/Experience.h"
#include "progress/UnlockManager.h"
#include "progress/quests/GoToTask.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(BattleFailuresUI)

void BattleFailuresUIView::OnStart() {
  CloseBtn->OnClick([this] { CloseBtnClick(); });
  DragonBtn->OnClick([this] { OnClickBtnDragon(); });
  UpBtn->OnClick([this] { OnClickBtnUp(); });
  MakeBtn->OnClick([this] { OnClickBtnMake(); });
  ShowShortcuts();
  resultSkeleton->State().Queue(0, "idle", true);
}

// A way that leads nowhere now is grey. Gold for the forge comes from strikes.
void BattleFailuresUIView::ShowShortcuts() {
  auto& player = Player();
  bool hasDragon = player.DragonData && !player.DragonData->Dragons.empty();
  bool canStrike = player.GetPropsCount(Props::Stamina) > 0;
  auto forgePrice = ForgeUpgradePrice(*player.GameData);
  bool canPay = forgePrice && player.GetPropsCount(Props::Gold) >= *forgePrice;
  DragonBtn->node->SetActive(UnlockManager::Instance().IsUnlock(Feature::Dragons));
  DragonBtn->SetInteractable(hasDragon);
  UpBtn->SetInteractable(canStrike);
  MakeBtn->SetInteractable(canPay || (forgePrice && canStrike));
}

void BattleFailuresUIView::Leave() {
  BattleManager::Instance().BattleEnd();
  Close();
}

void BattleFailuresUIView::CloseBtnClick() {
  auto afterwards = CloseAction;
  Leave();
  if (afterwards) afterwards();
}

void BattleFailuresUIView::LeaveForGuide(TaskTypeEnum type) {
  UIManager::Instance().ClearUIAll();
  GoToTask(type, {});
}
