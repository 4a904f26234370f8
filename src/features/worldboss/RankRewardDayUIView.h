#pragma once

#include "features/rankings/PvPRewardListItem.h"
#include "ui/lists/ListOf.h"

// What some places earn each day: a medal or their numbers, and up to four rewards.
class RankRewardDayItem : public ElementHost {
  COMPONENT(RankRewardDayItem, ElementHost)
 public:
  void Show(const RankPrize& prize);

 private:
  Element<Image> imgTop{this, "imgTop"};
  Element<Node> places{this, "places"};
  Element<Text> txtRnak{this, "txtRnak"};
  Element<RewardCells> rewards{this, "rewards"};
};

// Lists the daily rewards of a ranking.
class RankRewardDayUIView : public UIView {
  COMPONENT(RankRewardDayUIView, UIView)
 public:
  void OnShow(int32_t rankType, std::string tip);

 private:
  Element<Text> txtTip{this, "txtTip"};
  ListOf<RankRewardDayItem> loopScroll{this, "loopScroll"};
};

SCREEN(RankRewardDayUI, .Layer = UILayer::Top)
