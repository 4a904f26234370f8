#pragma once

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "features/rankings/Leaderboard.h"
#include "features/rankings/RankBadge.h"
#include "records/guild/GuildWarEvent.h"
#include "ui/common/ProgressBars.h"
#include "ui/lists/ListOf.h"

// A player on the podium or in the list. It fills the PvPMainListItem on its node from the player's
// profile.
class DKPlayerRankItem : public ElementHost {
  COMPONENT(DKPlayerRankItem, ElementHost)
 public:
  void Show(const Placed<DKPlayerRankInfo>& row);

 private:
  Ptr<DKPlayerRankInfo> shown;

  Element<Node> card{this, "AvatarUI", true};  // only rows have one
};

// A guild on the podium or in the list. A tap opens its points by round, one on its flag its card.
class DkGuildRankItem : public ElementHost {
  COMPONENT(DkGuildRankItem, ElementHost)
 public:
  // A place below 1 is shown as unranked.
  void Show(const Placed<DKUnionRankInfo>& row);

 protected:
  void OnBind() override;

 private:
  void OpenGuildCard();

  std::string unionId;
  int32_t index = 0;

  Element<Image> rankIcon{this, "flag"};
  Element<Text> titleText{this, "titleText"}, pointText{this, "pointText"};
  Element<Text> serverId{this, "serverId", true};
  Element<RankBadgeUI> rank{this, "ranking", true};
  Element<Node> noRank{this, "noRank", true};
  Element<PowerBar> fightBar{this, "fightBar", true};
};

// The event's rankings of players and guilds.
class DezariDozerorRankingUIView : public UIView {
  COMPONENT(DezariDozerorRankingUIView, UIView)
 protected:
  void OnStart() override;

 private:
  int32_t playerPlace = 0, guildPlace = 0;
  bool isVisitLogged = false;

  Element<Toggle> PlayersTab{this, "PlayersTab"}, GuildsTab{this, "GuildsTab"};
  Element<DKPlayerRankItem> top1{this, "Top1Player"}, top2{this, "Top2Player"};
  Element<DKPlayerRankItem> top3{this, "Top3Player"}, selfRankItem{this, "MyRanking"};
  ListOf<DKPlayerRankItem> scrollView{this, "scrollView"};
  Element<DkGuildRankItem> top1Clan{this, "Top1Clan"}, top2Clan{this, "Top2Clan"};
  Element<DkGuildRankItem> top3Clan{this, "Top3Clan"}, selfCLanRank{this, "MyClan"};
  ListOf<DkGuildRankItem> scrollView2{this, "scrollView2"};
  Element<Node> noPlayers{this, "noPlayers"}, noGuilds{this, "noGuilds"};
};

SCREEN(DezariDozerorRankingUI, .Layer = UILayer::Top)
