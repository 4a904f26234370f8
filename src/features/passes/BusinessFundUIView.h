#pragma once

#include "features/passes/RewardTrackPage.h"
#include "ui/widgets/Tabs.h"

// The funds: tracks that follow the player's progress and never start again.
class BusinessFundUIView : public UIView {
  COMPONENT(BusinessFundUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowTabs();
  void SwitchTab(int32_t index);

  Element<TrackChoicePage> FundTabContainer{this, "FundTabContainer"};
  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  Element<Text> FundDesText{this, "FundDesText"};
  std::vector<Passes::Track> funds;
};

SCREEN(BusinessFundUI, .ScreenFillRate = 100)
