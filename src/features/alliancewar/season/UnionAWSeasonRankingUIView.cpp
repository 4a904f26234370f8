#include "features/alliancewar/season/UnionAWSeasonRankingUIView.h"

#include <utility>

#include "data/EventManager.h"
#include "features/alliancewar/season/InformationScreens.h"
#include "features/alliancewar/season/Standings.h"
#include "net/commands/AllianceWar.h"
#include "ui/OpenScreen.h"

SCREEN_SOURCE(UnionAWSeasonRankingUI)

void UnionAWSeasonRankingUIView::OnStart() {
  ServerJoinBtn->OnClick(OpenScreen<UnionAWServerListJoinUIContext>);
  PersonalRankBtn->OnChange([this](bool isOn) {
    if (isOn) PushEventPlayerRanking();
  });
  AllianceRankBtn->OnChange([this](bool isOn) {
    if (isOn) PushEventAllianceRanking();
  });
  Asks(Commands::ServerWarGetPlayerRankingOfSeason,
       [this](const Ptr<UnionAWAllPlayerRankingData>& reply) {
         playerRankingData = reply ? *reply : UnionAWAllPlayerRankingData();
         playerRankingData->PlayerRank = WarStandings::ByPoints(playerRankingData->PlayerRank);
         ShowPlayers();
         ShowPlayerRewards();
       });
  Asks(Commands::ServerWarGetUnionRanking, "season",
       [this](const Ptr<UnionAWAllianceRankingData>& reply) {
         allianceRankingData = reply ? *reply : UnionAWAllianceRankingData();
         allianceRankingData->UnionRank =
             WarStandings::WithoutNulls(allianceRankingData->UnionRank);
         ShowGuilds();
         ShowGuildRewards();
       });
  Asks(Commands::ServerWarGetPlayerRankingRewards, "season",
       [this](const Ptr<UnionAWPlayerRankingRewardData>& reply) {
         if (reply) playerRewards = reply->Rewards;
         ShowPlayerRewards();
       });
  Asks(Commands::ServerWarGetUnionRankingRewards, "season",
       [this](const Ptr<UnionAWRankingRewardData>& reply) {
         if (reply && !reply->Rewards.IsNone()) unionRewards = reply->Rewards;
         ShowGuildRewards();
       });
}

void UnionAWSeasonRankingUIView::ShowPlayers() {
  auto& players = playerRankingData->PlayerRank;
  topPlayers.Show(players);
  listContent.ShowInOrder(PlacedInOrder(players, 3));

  auto& own = playerRankingData->YourRank;
  if (!own) return;
  selfRankItem->UpdateUIItem(*own, own->RankIndex);
  tempPlayerRank = own->RankIndex;
  if (!std::exchange(isVisitLogged, true)) PushEventPlayerRanking();
}

void UnionAWSeasonRankingUIView::ShowGuilds() {
  auto& guilds = allianceRankingData->UnionRank;
  topClans.Show(guilds);
  ClanRankContent.ShowInOrder(PlacedInOrder(guilds, 3));
  tempAllianceRank = WarStandings::OwnPlace(guilds);
  if (tempAllianceRank)
    OwnAllianceRank->UpdateUIItem(*guilds[size_t(tempAllianceRank - 1)], tempAllianceRank);
}

void UnionAWSeasonRankingUIView::ShowPlayerRewards() {
  if (!playerRankingData || !playerRewards) return;
  rewardedPlayers.Show(playerRankingData->PlayerRank);
  RewardWlistContent.Show(*playerRewards);
  if (auto& own = playerRankingData->YourRank)
    selfRankItemReward->UpdateUIItem(*own, own->RankIndex);
}

void UnionAWSeasonRankingUIView::ShowGuildRewards() {
  if (!allianceRankingData || !unionRewards) return;
  auto& guilds = allianceRankingData->UnionRank;
  rewardedClans.Show(guilds);
  AllianceRewardContent.Show(*unionRewards);
  if (int32_t place = WarStandings::OwnPlace(guilds)) {
    auto& own = *guilds[size_t(place - 1)];
    OwnAllianceReward->UpdateUIItem(own, own.RankIndex);
  }
}

void UnionAWSeasonRankingUIView::PushEventPlayerRanking() const {
  EventManager::PushEventSeasonRank("personal", tempPlayerRank);
}

void UnionAWSeasonRankingUIView::PushEventAllianceRanking() const {
  EventManager::PushEventSeasonRank("alliance", tempAllianceRank);
}
