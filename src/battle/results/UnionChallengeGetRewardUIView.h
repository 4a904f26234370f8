#pragma once

#include "ui/common/RewardUIView.h"

// What a fight for damage has brought.
struct DamageNotice {
  List<Ptr<BattleReward>> rewards;
  std::string damage;
  std::string share;    // of the boss's health; it follows the damage in brackets
  bool showTip = true;  // that the guild gets rewards, too
  FIELDS(rewards, damage, share, showTip)
};

// Ends a fight for damage. The opener closes its battle screen in the context's CloseAction.
class UnionChallengeGetRewardUIView : public RewardUIView {
  COMPONENT(UnionChallengeGetRewardUIView, RewardUIView)
 public:
  void OnShow(DamageNotice result);

 protected:
  void FillCell(PropsUI& cell, const BattleReward& reward) const override;

 private:
  Element<Text> AllDamageText{this, "AllDamageText"};
  Element<Node> TipText{this, "TipText"}, noRewards{this, "noRewards"};
};

SCREEN(UnionChallengeGetRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0,
       .Kind = ScreenKind::Gain)
