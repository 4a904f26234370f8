#pragma once

#include "features/tower/BuffPickView.h"
#include "ui/common/RewardUIView.h"

// Spends the picks of the tower's run. A tap only marks an offer, and a button takes it: into a
// free slot, or else in place of a held buff.
class LostCityBuffPickUIView : public BuffPickView {
  COMPONENT(LostCityBuffPickUIView, BuffPickView)
 public:
  void OnShow();

 private:
  void SelectBtnClick();

  Element<Button> SelectBtn{this, "SelectBtn"};
};

SCREEN(LostCityBuffPickUI, .Layer = UILayer::Top)

// Lists what an expedition has brought. The damage isn't shown.
class LostCityRewardUIView : public RewardDropUIView {
  COMPONENT(LostCityRewardUIView, RewardDropUIView)
 public:
  void OnShow(List<Ptr<BattleReward>> rewards, int64_t damage);
};

SCREEN(LostCityRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Kind = ScreenKind::Gain)
