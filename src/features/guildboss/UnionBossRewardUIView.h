#pragma once

#include "ui/common/RewardUIView.h"

// What a fight against the guild boss has dealt and brought.
class UnionBossRewardUIView : public RewardUIView {
  COMPONENT(UnionBossRewardUIView, RewardUIView)
 public:
  void OnShow(List<Ptr<BattleReward>> rewards, int64_t damage);

 private:
  Element<Text> ContentText{this, "ContentText"};
  Element<Node> noRewards{this, "noRewards"};
};

SCREEN(UnionBossRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Kind = ScreenKind::Gain)
