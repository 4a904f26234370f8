/*
 * Shows the rewards for the places of a ranking, one row for each prize. A row turns its list of
 * ranks into a medal, a single number or a range.
 */
#include "features/worldboss/RankRewardDayUIView.h"

#include <fmt/format.h>

COMPONENT_SOURCE(RankRewardDayItem)
SCREEN_SOURCE(RankRewardDayUI)

void RankRewardDayItem::Show(const RankPrize& prize) {
  constexpr size_t kMaxRewardCount = 4;
  auto& ranks = prize.ranks;
  bool hasMedal = ranks.size() == 1 && ranks[0] >= 1 && ranks[0] <= 3;
  imgTop->node->SetActive(hasMedal);
  places->SetActive(!hasMedal && !ranks.empty());
  if (hasMedal) {
    // The sprites count from 0, so rank 1 shows pvp_mark_00.
    imgTop->SetSprite(fmt::format("pvp_mark_0{}", ranks[0] - 1));
  } else if (ranks.size() == 1) {
    txtRnak->SetText(std::to_string(ranks[0]));
  } else if (!ranks.empty()) {
    // Two ranks are the ends of a range: 4 and 10 give "4-10".
    txtRnak->SetText(fmt::format("{}-{}", ranks[0], ranks[1]));
  }

  RewardList shown;
  for (auto& reward : prize.rewards)
    if (shown.size() < kMaxRewardCount) shown.push_back(reward);
  rewards->Show(shown);
}

void RankRewardDayUIView::OnShow(int32_t rankType, std::string tip) {
  txtTip->SetText(tip);
  loopScroll.Show(RankPrizesOf(rankType));
}
