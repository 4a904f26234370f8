#include "battle/results/BattleFailuresUIView.h"

#include "battle/BattleManager.h"
#include "data/DataManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/UnlockManager.h"
#include "progress/quests/GoToTask.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(BattleFailuresUI)

void BattleFailuresUIView::OnStart() {
  CloseBtn->OnClick([this] { CloseBtnClick(); });
  DragonBtn->OnClick([this] { OnClickBtnDragon(); });
  DragonBtn->node->SetActive(UnlockManager::Instance().IsUnlock(Feature::Dragons));
  UpBtn->OnClick([this] { OnClickBtnUp(); });
  MakeBtn->OnClick([this] { OnClickBtnMake(); });
  auto& player = Player();
  DragonBtn->SetInteractable(player.DragonData && !player.DragonData->Dragons.empty());
  UpBtn->SetInteractable(player.GetPropsCount(Props::Stamina) > 0);
  MakeBtn->SetInteractable(player.GameData->BuildingDeviceUpgradeNeedTime == 0);
  resultSkeleton->State().Queue(0, "idle", true);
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
