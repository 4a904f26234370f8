#include "features/arena/ranked/PvPRewardUIView.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Arenas.h"
#include "foundation/utils/Localize.h"

SCREEN_SOURCE(PvPRewardUI)

namespace {

int32_t TitleOf(const PvPDailyRewardConfig&) { return 0; }
int32_t TitleOf(const PvPWeeklyRewardConfig& row) { return row.Title; }

template <class Table>
std::vector<RankPrize> PrizesOfTable() {
  std::vector<RankPrize> prizes;
  for (auto& row : ConfigManager::Instance().GetList<Table>())
    prizes.push_back({row->Rank, RewardList(row->Props, row->PropsCount), TitleOf(*row)});
  return prizes;
}

}  // namespace

void PvPRewardUIView::OnStart() {
  tabs->OnChange([this](int32_t index) { ShowTab(index == 0); });
  tabs->SetSelectedIndex(0);
}

void PvPRewardUIView::ShowTab(bool isShowDaily) {
  TitleNameText->SetText(Localize(isShowDaily ? "Common/daily_rewards" : "Common/weekly_rewards"));
  TipText->SetText(Localize(isShowDaily ? "Common/daily_reward_des" : "Common/weekly_reward_des"));
  prizes.Show(isShowDaily ? PrizesOfTable<PvPDailyRewardConfig>()
                          : PrizesOfTable<PvPWeeklyRewardConfig>());
  prizes->ScrollToStart();
}
