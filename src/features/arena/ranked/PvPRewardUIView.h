#pragma once

#include "features/rankings/PvPRewardListItem.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

// What the places of the ranked arena earn each day and each week.
class PvPRewardUIView : public UIView {
  COMPONENT(PvPRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowTab(bool isShowDaily);

  Element<TabBarGroup> tabs{this, "tabs"};
  Element<Text> TitleNameText{this, "TitleNameText"}, TipText{this, "TipText"};
  ListOf<PvPRewardListItem> prizes{this, "ScrollView"};
};

SCREEN(PvPRewardUI, .Layer = UILayer::Middle)
