#include "features/arena/peak/TopBattleRewardUIView.h"

#include <algorithm>

#include "data/PeakLadder.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Arena.h"
#include "records/modes/PeakRules.h"

COMPONENT_SOURCE(TopBattleRewardListItem)
SCREEN_SOURCE(TopBattleRewardUI)

namespace {

PeakPrize::State StateOfBestRank(const RankConfig& row) {
  auto& ladder = PeakLadder::Current();
  if (!Peak::IsReached(ladder, row)) return PeakPrize::State::OutOfReach;
  return Peak::IsClaimable(ladder, row) ? PeakPrize::State::Claimable : PeakPrize::State::Claimed;
}

}  // namespace

void TopBattleRewardListItem::Show(const PeakPrize& row) {
  prize->Show(row.prize);
  UnDone->SetActive(row.state == PeakPrize::State::OutOfReach);
  ReviceBtn->SetActive(row.state == PeakPrize::State::Claimable);
  Got->SetActive(row.state == PeakPrize::State::Claimed);
}

void TopBattleRewardUIView::OnStart() {
  tabs->node->SetActive(!isAchievement);
  if (!isAchievement) {
    tabs->OnChange([this](int32_t index) { ShowTab(index == 0); });
    return tabs->SetSelectedIndex(0);
  }
  prizes.OnTap("ReviceBtn", [](const PeakPrize&) { Commands::ReceiveRankingRewards(); });
  AddGlobalEvent(EVENT_PEAK_LADDER_UPDATE, [this] { ShowBestRankRewards(); });
  ShowTexts("Common/rank_rewards");
  ShowBestRankRewards();
}

void TopBattleRewardUIView::ShowTexts(const std::string& key) {
  TitleNameText->SetText(Localize(key));
  TipText->SetText(Localize(key + "_des"));
}

void TopBattleRewardUIView::ShowTab(bool isDaily) {
  ShowTexts(isDaily ? "Common/daily_rewards" : "Common/weekly_rewards");
  std::vector<PeakPrize> rows;
  for (RankPrize& prize : RankPrizesOf(isDaily ? Peak::kDailyRewards : Peak::kWeeklyRewards))
    rows.push_back({prize});
  prizes.ShowInOrder(rows);
  prizes->ScrollToStart();
}

void TopBattleRewardUIView::ShowBestRankRewards() {
  std::vector<PeakPrize> rows;
  for (auto& row : Peak::BestRankRows())
    rows.push_back({{row->Rank, row->Reward}, StateOfBestRank(*row)});
  prizes.Show(rows);
  SlideToPosition();
}

void TopBattleRewardUIView::SlideToPosition() {
  constexpr int64_t kRowsAtAnEnd = 3;
  auto& rows = prizes.Records();
  int64_t count = std::ssize(rows);
  int64_t first =
      std::ranges::find(rows, PeakPrize::State::Claimable, &PeakPrize::state) - rows.begin();
  if (first == count || first < kRowsAtAnEnd) {
    prizes->ScrollToStart();
  } else if (first >= count - kRowsAtAnEnd) {
    prizes->ScrollToEnd();
  } else {
    scrollView->SetPosition(1, 1 - (float(first) + 0.5f) / float(count));
  }
}
