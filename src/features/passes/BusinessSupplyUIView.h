#pragma once

#include "features/passes/RewardTrackPage.h"
#include "ui/widgets/Tabs.h"

// The supplies: tracks that move with each day played, and start again after their period.
class BusinessSupplyUIView : public UIView {
  COMPONENT(BusinessSupplyUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  Element<TrackChoicePage> SupplyTabContainer{this, "SupplyTabContainer"};
  Element<TabBarGroup> TabBtns{this, "TabBtns"};
};

SCREEN(BusinessSupplyUI, .ScreenFillRate = 100)
