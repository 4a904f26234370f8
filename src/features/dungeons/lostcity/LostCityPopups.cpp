/*
 * Takes the marked offer of the tower's run on a tap, or asks which held buff it should replace,
 * and passes an expedition's rewards on to the shared reward list.
 */
#include "features/dungeons/lostcity/LostCityPopups.h"

#include "features/tower/DungeonBuffSelectUIView.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(LostCityBuffPickUI)
SCREEN_SOURCE(LostCityRewardUI)

void LostCityBuffPickUIView::OnShow() {
  SelectBtn->OnClick([this] { SelectBtnClick(); });
}

void LostCityBuffPickUIView::SelectBtnClick() {
  auto offer = GetCurDungeonBonusAttributeData();
  if (!offer) return;
  auto& run = DungeonData::Instance();
  bool hasFreeSlot = int32_t(run.Additions().size()) < run.GetAdditionsNum();
  // A repeated buff is saved even when all slots are taken. With 4 of 4 slots filled, a new one
  // opens the choice.
  if (hasFreeSlot || run.IsBuffRepeat(offer->ConfigId)) return SaveChoice();
  UIManager::Instance().Open<DungeonBuffSelectUIContext>(
      WhileOpen([this](int32_t heldId) { ReplaceWithChoice(heldId); }), offer);
}

void LostCityRewardUIView::OnShow(List<Ptr<BattleReward>> rewards, int64_t) {
  RewardUIView::OnShow({.rewards = rewards});
}
