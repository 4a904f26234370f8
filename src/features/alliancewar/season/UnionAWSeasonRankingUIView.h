#pragma once

#include <optional>

#include "engine/ui/Toggle.h"
#include "features/alliancewar/season/RankingRows.h"
#include "ui/UIContext.h"

// The season's players and guilds of all servers, and what their places earn.
class UnionAWSeasonRankingUIView : public UIView {
  COMPONENT(UnionAWSeasonRankingUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPlayers();
  void ShowGuilds();
  void ShowPlayerRewards();
  void ShowGuildRewards();
  void PushEventPlayerRanking() const;
  void PushEventAllianceRanking() const;

  std::optional<UnionAWAllPlayerRankingData> playerRankingData;
  std::optional<UnionAWAllianceRankingData> allianceRankingData;
  std::optional<List<Ptr<UnionAWRewardData>>> playerRewards, unionRewards;
  int32_t tempPlayerRank = 0, tempAllianceRank = 0;
  bool isVisitLogged = false;

  Element<Button> ServerJoinBtn{this, "ServerJoinBtn"};
  Element<Toggle> PersonalRankBtn{this, "PersonalRankBtn"};
  Element<Toggle> AllianceRankBtn{this, "AllianceRankBtn"};

  PlayerPodium topPlayers{this, "WarriorTop1", "WarriorTop2", "WarriorTop3"};
  ListOf<UnionAWWarriorItemRanking> listContent{this, "ListContent"};
  Element<UnionAWWarriorItemRanking> selfRankItem{this, "YourRank"};

  PlayerPodium rewardedPlayers{this, "RewardWtop1", "RewardWtop2", "RewardWtop3"};
  ListOf<RewardItemRanking> RewardWlistContent{this, "RewardWContent"};
  Element<UnionAWWarriorItemRanking> selfRankItemReward{this, "YourRank2"};

  GuildPodium topClans{this, "AllianceTop1", "AllianceTop2", "AllianceTop3"};
  ListOf<UnionAWClanItemRanking> ClanRankContent{this, "ClanRankContent"};
  Element<UnionAWClanItemRanking> OwnAllianceRank{this, "OwnAllianceRank"};

  GuildPodium rewardedClans{this, "AllianceRewardTop1", "AllianceRewardTop2", "AllianceRewardTop3"};
  ListOf<RewardItemRanking> AllianceRewardContent{this, "AllianceRewardContent"};
  Element<UnionAWClanItemRanking> OwnAllianceReward{this, "OwnAllianceReward"};
};
SCREEN(UnionAWSeasonRankingUI)
