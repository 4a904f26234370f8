#pragma once

#include "engine/ui/ScrollView.h"
#include "features/rankings/PvPRewardListItem.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

struct PeakPrize {
  // Daily and weekly prizes are only listed.
  enum class State { Listed, OutOfReach, Claimable, Claimed };

  RankPrize prize;
  State state = State::Listed;
  int32_t RowId() const { return prize.ranks[0]; }
};

class TopBattleRewardListItem : public ElementHost {
  COMPONENT(TopBattleRewardListItem, ElementHost)
 public:
  void Show(const PeakPrize& row);

 private:
  Element<PvPRewardListItem> prize{this, "prize"};
  Element<Node> UnDone{this, "UnDone"}, Got{this, "Got"}, ReviceBtn{this, "ReviceBtn"};
};

// The daily and weekly prizes of the peak arena, or with "Achievement" those for the best rank.
class TopBattleRewardUIView : public UIView {
  COMPONENT(TopBattleRewardUIView, UIView)
 public:
  void OnShow(std::string list = {}) { isAchievement = list == "Achievement"; }

 protected:
  void OnStart() override;

 private:
  void ShowTexts(const std::string& key);
  void ShowTab(bool isDaily);
  void ShowBestRankRewards();
  void SlideToPosition();

  Element<TabBarGroup> tabs{this, "tabs"};
  Element<Text> TitleNameText{this, "TitleNameText"}, TipText{this, "TipText"};
  ListOf<TopBattleRewardListItem> prizes{this, "ScrollView"};
  Element<ScrollView> scrollView{this, "ScrollView"};
  bool isAchievement = false;
};

SCREEN(TopBattleRewardUI)
