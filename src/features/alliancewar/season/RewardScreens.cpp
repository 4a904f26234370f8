#include "features/alliancewar/season/RewardScreens.h"

#include "features/alliancewar/season/Standings.h"

COMPONENT_SOURCE(WarRewardTiers)
SCREEN_SOURCE(UnionAWAllianceRewardUI)
SCREEN_SOURCE(UnionAWPersonalRewardUI)
SCREEN_SOURCE(UnionAWBattleRewardUI)

void WarRewardTiers::OnStart() {
  tiers.Show(WarStandings::TiersOfMedal(WarRewardsOf(type), medal));
}

void WarRewardWindow::OnStart() {
  if (AllianceRewardBtn)
    AllianceRewardBtn->OnClick([this] { ReplaceWith<UnionAWAllianceRewardUIContext>(*this); });
  if (PersonalRewardBtn)
    PersonalRewardBtn->OnClick([this] { ReplaceWith<UnionAWPersonalRewardUIContext>(*this); });
  if (BattleRewardBtn)
    BattleRewardBtn->OnClick([this] { ReplaceWith<UnionAWBattleRewardUIContext>(*this); });
}

void UnionAWBattleRewardUIView::OnStart() {
  WarRewardWindow::OnStart();
  for (auto& reward : WarRewardsOf(WarRewardType::Win))
    win->Show({reward->Props, reward->PropsCount});
  for (auto& reward : WarRewardsOf(WarRewardType::Loss))
    lose->Show({reward->Props, reward->PropsCount});
}
