/*
 * Hands a fight's rewards to the common reward view, then adds the total damage and a notice for
 * an empty list.
 */
#include "features/guildboss/UnionBossRewardUIView.h"

#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(UnionBossRewardUI)

void UnionBossRewardUIView::OnShow(List<Ptr<BattleReward>> rewards, int64_t damage) {
  RewardUIView::OnShow({.rewards = rewards});
  noRewards->SetActive(rewards.empty());
  ContentText->SetText(
      Localize("Common/labelled", Localize("Common/total_dmg"), Utils::NumberToString(damage)));
}
