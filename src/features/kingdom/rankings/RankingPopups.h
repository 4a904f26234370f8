#pragma once

#include "engine/ui/Text.h"
#include "features/rankings/RankBadge.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

// What a leader, a deputy or a member gets.
class DkGuildRankingRewardSubItem : public ElementHost {
  COMPONENT(DkGuildRankingRewardSubItem, ElementHost)
 public:
  void Show(const Ptr<DKRankingRewardData>& reward, int32_t index);

 private:
  Element<Text> roleTxt{this, "roleTxt"};
  Element<RewardCells> propsHolder{this, "propsHolder"};
};

// A band of places of the guilds, with a row for each position.
class DKGuildRankingRewardItem : public ElementHost {
  COMPONENT(DKGuildRankingRewardItem, ElementHost)
 public:
  void Show(const std::vector<Ptr<DKRankingRewardData>>& band);

 private:
  Element<RankBadgeUI> rank{this, "ranking"};
  ListOf<DkGuildRankingRewardSubItem> itemHolder{this, "itemHolder"};
};

// A band of places of the players.
class DKPersonalRankingRewardItem : public ElementHost {
  COMPONENT(DKPersonalRankingRewardItem, ElementHost)
 public:
  void Show(const Ptr<DKRankingRewardData>& reward);

 private:
  Element<RankBadgeUI> rank{this, "ranking"};
  Element<RewardCells> propsHolder{this, "propsHolder"};
};

// What the final places pay, and where the player and the guild stand now.
class DKPopupRankingRewardUIView : public UIView {
  COMPONENT(DKPopupRankingRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPersonalBoard(const DKPlayerRankingRewards& board);
  void ShowGuildBoard(const DKUnionRankingRewards& board);

  ListOf<DKPersonalRankingRewardItem> personalRewards{this, "PersonalRewardItemHolder"};
  ListOf<DKGuildRankingRewardItem> guildRewards{this, "GuildRewardItemHolder"};
  Element<Text> personalPoints{this, "PersonalRankText"}, guildPoints{this, "GuildRankText"};
  Element<Text> personalPlace{this, "PersonalRankIndexText"};
  Element<Text> guildPlace{this, "GuildRankIndexText"};
};

SCREEN(DKPopupRankingRewardUI, .Layer = UILayer::Top)

class DKPointDetailsRow : public ElementHost {
  COMPONENT(DKPointDetailsRow, ElementHost)
 public:
  void Show(const Ptr<DezariDozeror::DTO::PointDetail>& detail);

 private:
  Element<Text> round{this, "round"};
  Element<RankBadgeUI> rank{this, "rank"};
  Element<Text> dragonPoint{this, "dragonPoint"}, rankPoint{this, "rankPoint"};
};

// How a guild earned its points, round by round.
class DKPointDetailsUIView : public UIView {
  COMPONENT(DKPointDetailsUIView, UIView)
 public:
  // The index is the guild's place from 0, and negative if it has none.
  void OnShow(std::string unionId, int32_t index);

 private:
  void ShowRounds(const List<Ptr<DezariDozeror::DTO::PointDetail>>& rounds);

  ListOf<DKPointDetailsRow> content{this, "Content"};
  Element<Text> totalDragonPoint{this, "TotalDragonPoint"};
  Element<Text> totalRankingPoint{this, "TotalRankingPoint"}, finalRank{this, "FinalRank"};
};

SCREEN(DKPointDetailsUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
