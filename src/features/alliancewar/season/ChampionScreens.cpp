#include "features/alliancewar/season/ChampionScreens.h"

#include <utility>

#include "data/EventManager.h"
#include "features/alliancewar/WarFrame.h"
#include "features/alliancewar/season/RewardScreens.h"
#include "net/commands/AllianceWar.h"

SCREEN_SOURCE(UnionAWChampionRankingUI)
SCREEN_SOURCE(UnionAWChampionRewardUI)

void UnionAWChampionRankingUIView::OnStart() {
  PersonalRankBtn->OnChange([this](bool isOn) {
    if (isOn) PushEventPersonal();
  });
  AllianceRankBtn->OnChange([this](bool isOn) {
    if (isOn) PushEventAlliance();
  });
  PersonalRewardBtn->OnClick([this] { ReplaceWith<UnionAWPersonalRewardUIContext>(*this); });
  BattleRewardBtn->OnClick([this] { ReplaceWith<UnionAWBattleRewardUIContext>(*this); });
  Asks([this] { standings.Request(*this, [this] { ShowGuilds(); }, [this] { ShowPlayers(); }); });
}

void UnionAWChampionRankingUIView::ShowGuilds() {
  auto& guilds = standings.allianceRankingData->UnionRank;
  int32_t league = WarStandings::OwnMedal(guilds);
  titleText->SetText(AllianceWar::MedalName(league));
  AllianceWar::ShowLargeMedal(medal, league);
  topClans.Show(guilds);
  ContentClan.ShowInOrder(PlacedInOrder(guilds, 3));
  tempClanRank = WarStandings::OwnPlace(guilds);
  if (auto& own = standings.allianceRankingData->YourRank) MyClan->UpdateUIItem(*own, tempClanRank);
}

void UnionAWChampionRankingUIView::ShowPlayers() {
  auto& players = standings.playerRankingData->PlayerRank;
  topPlayers.Show(players, PlayerPodium::Index::OfEntry);
  ContentPlayer.ShowInOrder(PlacedInOrder(players, 3));
  tempPlayerRank = WarStandings::OwnPlace(players);
  if (auto& own = standings.playerRankingData->YourRank)
    MyRanking->UpdateUIItem(*own, tempPlayerRank);
  if (!std::exchange(isVisitLogged, true)) PushEventPersonal();
}

void UnionAWChampionRankingUIView::PushEventAlliance() const {
  EventManager::PushEventWeeklyRank("alliance", tempClanRank);
}

void UnionAWChampionRankingUIView::PushEventPersonal() const {
  EventManager::PushEventWeeklyRank("personal", tempPlayerRank);
}

void UnionAWChampionRewardUIView::OnStart() {
  Asks([this] {
    standings.Request(*this, [this] { ShowGuildRewards(); }, [this] { ShowPlayerRewards(); });
  });
  Asks(Commands::ServerWarGetUnionRankingRewards, "week",
       [this](const Ptr<UnionAWRankingRewardData>& reply) {
         if (reply) unionRewards = reply->Rewards;
         ShowGuildRewards();
       });
  Asks(Commands::ServerWarGetPlayerRankingRewards, "week",
       [this](const Ptr<UnionAWPlayerRankingRewardData>& reply) {
         if (reply) playerRewards = reply->Rewards;
         ShowPlayerRewards();
       });
  Asks(Commands::ServerWarGetRewardWinLose,
       [this](const List<Ptr<UnionAWRewardWinLose>>& rewards) { ShowMatchRewards(rewards); });
}

void UnionAWChampionRewardUIView::ShowGuildRewards() {
  auto& ranking = standings.allianceRankingData;
  if (!ranking || !unionRewards) return;
  auto& own = ranking->YourRank;
  AllianceRewardContent.Show(WarStandings::TiersOfMedal(*unionRewards, own ? own->Rank : 1));
  topClans.Show(ranking->UnionRank);
  if (own) yourClan->UpdateUIItem(*own, WarStandings::OwnPlace(ranking->UnionRank));
}

void UnionAWChampionRewardUIView::ShowPlayerRewards() {
  auto& ranking = standings.playerRankingData;
  if (!ranking || !playerRewards) return;
  PlayerRewardContent.Show(WarStandings::TiersOfMedal(*playerRewards, 1));
  topPlayers.Show(ranking->PlayerRank, PlayerPodium::Index::OfEntry);
  if (auto& own = ranking->YourRank)
    you->UpdateUIItem(*own, WarStandings::OwnPlace(ranking->PlayerRank));
}

void UnionAWChampionRewardUIView::ShowMatchRewards(const List<Ptr<UnionAWRewardWinLose>>& rewards) {
  for (auto& reward : WarStandings::WithoutNulls(rewards)) {
    auto& cells = reward->isWin ? contentRewardWin : contentRewardLose;
    cells->Show({reward->Props, reward->PropsCount});
  }
}
