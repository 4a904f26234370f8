#include "battle/results/UnionChallengeGetRewardUIView.h"

#include "data/EventManager.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "records/Lookup.h"

SCREEN_SOURCE(UnionChallengeGetRewardUI)

void UnionChallengeGetRewardUIView::OnShow(DamageNotice result) {
  RewardUIView::OnShow({.rewards = result.rewards});
  AllDamageText->SetText(result.share.empty()
                             ? result.damage
                             : Localize("Common/with_remark", result.damage, result.share));
  noRewards->SetActive(result.rewards.empty());
  TipText->SetActive(result.showTip);
  CloseAction = [] { EventManager::PushEventWithCommon("secret_realm_earn_reward"); };
}

void UnionChallengeGetRewardUIView::FillCell(PropsUI& cell, const BattleReward& reward) const {
  cell.ShowStock(Lookup<PropsConfig>(reward.itemId), reward.itemCount);
}
