/*
 * Asks the server for the lost city's ranking and fills the leaderboard when it arrives, while a
 * button leads to the map. DescribeDepth supplies the score text both for the list and for the
 * player's own entry.
 */
#include "features/dungeons/lostcity/LostCityMainUIView.h"

#include "features/dungeons/lostcity/LostCityMapUIView.h"
#include "foundation/config/LostCity.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Campaign.h"
#include "records/Lookup.h"
#include "records/modes/LostCity.h"
#include "ui/OpenScreen.h"

SCREEN_SOURCE(LostCityMainUI)

namespace {

std::string DescribeDepth(const MysteriousCityRankData& row) {
  auto& level = Lookup<MysteriousCityConfig>(row.MaxLevelId);
  // A level id without a config row gives an empty text.
  return level ? Localize("Dungeons/layer", level->Chapter) : "";
}

}  // namespace

void LostCityMainUIView::OnStart() {
  ChallengeBtn->OnClick(OpenScreen<LostCityMapUIContext>);
  Asks(Commands::GetMysteriousCityRank, [this](const Ptr<MysteriousCityRankDataResult>& ranking) {
    if (ranking) ShowRanking(*ranking);
  });
}

void LostCityMainUIView::ShowRanking(const MysteriousCityRankDataResult& ranking) {
  board->Show(ranking.RankData, DescribeDepth);
  // The player's own entry is shown only if the reply contains one.
  if (auto& own = ranking.SelfData)
    board->ShowOwn(RankEntry::Of(*own, own->Rank, DescribeDepth(*own)));
}
