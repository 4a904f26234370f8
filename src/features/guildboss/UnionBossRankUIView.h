/*
 * Declares the guild boss ranking screen and its two kinds of guild row. The podium row derives
 * from the list row to reuse its elements and ShowGuild, but is filled through updateRankItemTop,
 * which also switches its node on. The screen splits one ranking among its leaderboard, podium,
 * guild list and own panel.
 */
#pragma once

#include "features/rankings/Leaderboard.h"

struct UnionBossRankData;
struct UnionBossUnionRank;

// A guild below the podium.
class UnionBossRankListItem : public ElementHost {
  COMPONENT(UnionBossRankListItem, ElementHost)
 public:
  void Show(const Ptr<UnionBossUnionRank>& guild);

 protected:
  void ShowGuild(const UnionBossUnionRank& guild);

  // Protected, since the podium row writes the damage with a label in front, where the list row
  // shows the bare number.
  Element<Text> LevelText{this, "LevelText"}, DamageText{this, "DamageText"};

 private:
  // May be absent from a row's layout, so ShowGuild tests it before use.
  Element<Text> rankText{this, "rankText", true};
  Element<Image> rankIcon{this, "rankIcon"};
  Element<Text> UnionNameText{this, "UnionNameText"}, ServerNameText{this, "ServerNameText"};
};

// A guild on the podium.
class UnionBossRankListItemTop3 : public UnionBossRankListItem {
  COMPONENT(UnionBossRankListItemTop3, UnionBossRankListItem)
 public:
  void updateRankItemTop(const UnionBossUnionRank& guild);
};

// The guilds and the players who have dealt the most damage to the guild boss.
class UnionBossRankUIView : public UIView {
  COMPONENT(UnionBossRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPlayers(const UnionBossRankData& ranking);
  void ShowGuilds(const UnionBossRankData& ranking);
  void ShowOwnGuild(const UnionBossRankData& ranking);

  Element<Leaderboard> board{this, "board"};
  Element<UnionBossRankListItemTop3> top21{this, "Top21"}, top22{this, "Top22"},
      top23{this, "Top23"};
  ListOf<UnionBossRankListItem> guilds{this, "guilds"};
  Element<Text> selfRankText{this, "selfRankText"}, selfUnionName{this, "selfUnionName"};
  Element<Text> selfUnionLevel{this, "selfUnionLevel"}, selfUnionDamage{this, "selfUnionDamage"};
  Element<Node> selfUnranked{this, "selfUnranked"}, selfUnionScore{this, "selfUnionScore"};
  Element<Image> selfUnionLogo{this, "selfUnionLogo"};
};

SCREEN(UnionBossRankUI, .Layer = UILayer::Top)
