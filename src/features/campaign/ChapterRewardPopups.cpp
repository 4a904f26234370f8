/*
 * Two popups about chapter rewards: one tells what a box holds, the other reveals what was
 * reached. Both only store their data in OnShow and draw it in OnStart, so OnShow has to come
 * first.
 */
#include "features/campaign/ChapterRewardPopups.h"

#include "features/campaign/ChapterRewards.h"
#include "foundation/utils/Localize.h"
#include "ui/common/RewardReveal.h"

SCREEN_SOURCE(AdventureRewardsUI)
SCREEN_SOURCE(ChapterReward2UI)

void AdventureRewardsUIView::OnShow(Ptr<ChapterRewardConfig> reward) { data = reward; }

void AdventureRewardsUIView::OnStart() {
  if (!data) return Close();
  TipsText->SetText(Localize("Adventure/can_be_obtained", Campaign::NameOf(*data)));
  Rewards->Show({data->RewardItem, data->ItemCount});
}

void ChapterReward2UIView::OnShow(Map<int32_t, int32_t> counts) { rewards = std::move(counts); }

void ChapterReward2UIView::OnStart() { Start(RevealRewards(props, rewards)); }
