#pragma once

#include "engine/ui/Toggle.h"
#include "features/alliancewar/season/RankingRows.h"
#include "features/alliancewar/season/Standings.h"
#include "ui/UIContext.h"

// The week's guilds and players of the own group, and what the own places earn.
class UnionAWChampionRankingUIView : public UIView {
  COMPONENT(UnionAWChampionRankingUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowGuilds();
  void ShowPlayers();
  void PushEventAlliance() const;
  void PushEventPersonal() const;

  GroupStandings standings;
  int32_t tempClanRank = 0, tempPlayerRank = 0;
  bool isVisitLogged = false;

  Element<Text> titleText{this, "txtTitle"};
  Element<Image> medal{this, "medal"};
  Element<Toggle> PersonalRankBtn{this, "PersonalRankBtn"};
  Element<Toggle> AllianceRankBtn{this, "AllianceRankBtn"};
  Element<Button> PersonalRewardBtn{this, "PersonalRewardBtn"};
  Element<Button> BattleRewardBtn{this, "BattleRewardBtn"};
  GuildPodium topClans{this, "Top1Clan", "Top2Clan", "Top3Clan"};
  ListOf<UnionAWClanItemRanking> ContentClan{this, "ContentClan"};
  Element<UnionAWClanItemRanking> MyClan{this, "MyClan"};
  PlayerPodium topPlayers{this, "Top1Player", "Top2Player", "Top3Player"};
  ListOf<UnionAWWarriorItemRanking> ContentPlayer{this, "ContentPlayer"};
  Element<UnionAWWarriorItemRanking> MyRanking{this, "MyRanking"};
};
SCREEN(UnionAWChampionRankingUI, .Layer = UILayer::Top)

// What the week's places earn in the own group, and what a match earns.
class UnionAWChampionRewardUIView : public UIView {
  COMPONENT(UnionAWChampionRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowGuildRewards();
  void ShowPlayerRewards();
  void ShowMatchRewards(const List<Ptr<UnionAWRewardWinLose>>& rewards);

  GroupStandings standings;
  std::optional<List<Ptr<UnionAWRewardData>>> unionRewards, playerRewards;

  GuildPodium topClans{this, "Top1Clan", "Top2Clan", "Top3Clan"};
  ListOf<RewardItemRanking> AllianceRewardContent{this, "AllianceRewardContent"};
  Element<UnionAWClanItemRanking> yourClan{this, "yourClan"};
  PlayerPodium topPlayers{this, "Top1Player", "Top2Player", "Top3Player"};
  ListOf<RewardItemRanking> PlayerRewardContent{this, "PlayerRewardContent"};
  Element<UnionAWWarriorItemRanking> you{this, "you"};
  Element<RewardCells> contentRewardWin{this, "contentRewardWin"};
  Element<RewardCells> contentRewardLose{this, "contentRewardLose"};
};
SCREEN(UnionAWChampionRewardUI, .Layer = UILayer::Top)
