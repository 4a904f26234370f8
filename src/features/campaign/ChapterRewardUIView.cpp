/*
 * Lists chapter rewards and lets the player claim them. The screen works on the opener's own level
 * record, so sorting, claims and reloaded entries are seen there too. After each change the rows
 * are redrawn and the red point is counted again.
 */
#include "features/campaign/ChapterRewardUIView.h"

#include "features/campaign/ChapterRewards.h"
#include "net/commands/Campaign.h"
#include "ui/common/ShowRewardsThen.h"

SCREEN_SOURCE(ChapterRewardUI)

void ChapterRewardUIView::OnShow(Ptr<AdventureLevelInfo> level) {
  // An empty record stands in for a missing one, so data is never null from here on.
  data = level ? level : New<AdventureLevelInfo>();
}

void ChapterRewardUIView::OnStart() {
  rows.OnTap("GetBtn", [this](const Milestone& milestone) { Claim(milestone.id); });
  // A record without a level has nothing to draw yet; the rows then wait for ReloadRewards.
  if (data->LevelId > 0) {
    UpdateUI();
    Campaign::UpdateRewardPoint(*data);
  }
  Asks([this] { ReloadRewards(); });
}

// Sorting also removes null entries, which MilestonesOf and the red point count would dereference.
// It therefore has to come before both.
void ChapterRewardUIView::UpdateUI() {
  Campaign::SortRewards(*data);
  rows.Show(Campaign::MilestonesOf(*data));
}

void ChapterRewardUIView::Claim(int32_t configId) {
  // The opener's record and the red point outlive this screen, so they follow a late reply too.
  auto onClaimed = [level = data, configId, redraw = WhileOpen([this] { UpdateUI(); })]() mutable {
    Campaign::RecordClaim(*level, configId);
    redraw();
  };
  Commands::ReceiveAdventureReward(configId, ShowRewardsThen(onClaimed));
}

void ChapterRewardUIView::ReloadRewards() {
  auto onInfo = [this](const Ptr<AdventureLevelInfo>& level) {
    if (!level) return;
    data->RewardInfo = level->RewardInfo;
    UpdateUI();
    Campaign::UpdateRewardPoint(*data);
  };
  Commands::GetAdventureLevelInfo(WhileOpen(onInfo));
}
