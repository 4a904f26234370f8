/*
 * Plays a recorded campaign fight and then starts the next one. OnShow has to store the record
 * before OnStart runs, which closes the screen if there is none. After a victory, chapter rewards
 * come first if there are any, and the campaign goes on once their popup closes.
 */
#include "features/campaign/AdventureBattleUIView.h"

#include "battle/BattleManager.h"
#include "features/campaign/ChapterRewardPopups.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(AdventureBattleUI)

namespace {

void ContinueCampaign() { BattleManager::Instance().StartAdventureBattle(); }

}  // namespace

void AdventureBattleUIView::OnShow(Ptr<BattleData> record, List<std::string> background) {
  battleData = record;
  ground->Show(background);
}

void AdventureBattleUIView::OnStart() {
  if (!battleData) return Close();
  HostFight({.record = battleData,
             .onPrepared = [this] { log->SetActive(true); },
             .afterVictory = [this] { ContinueAfterVictory(); },
             .afterDefeat = [this] { ContinueAfterDefeat(); }});
  // Wraps the action already set, so the victory is still shown, and listeners hear of the level
  // after it.
  battleUI->WinAction = [showVictory = battleUI->WinAction](const Ptr<BattleData>& record) {
    showVictory(record);
    Events.Raise(GameEventDef::EVENT_ADVENTURE_LEVEL);
  };
  battleUI->EndAction = [this] { log->SetActive(false); };
}

void AdventureBattleUIView::ContinueAfterVictory() {
  auto reached = battleData->ChapterRewards;
  Close();
  if (reached.empty()) return ContinueCampaign();
  // The popup outlives this view, which is already closed, so the action is bound to no owner.
  UIManager::Instance().Open<ChapterReward2UIContext>(reached)->CloseAction.Set(nullptr,
                                                                                ContinueCampaign);
}

void AdventureBattleUIView::ContinueAfterDefeat() {
  Close();
  ContinueCampaign();
  Events.Raise(GameEventDef::EVENT_PVP_END_FAILURE);
}
