#pragma once

#include "engine/ui/ScrollView.h"
#include "features/campaign/ChapterRewardListItem.h"
#include "ui/lists/ListOf.h"

// The tower's milestones. Nothing is claimed here: their rewards come with the victory.
class DungeonRewardUIView : public UIView {
  COMPONENT(DungeonRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ScrollToNextMilestone();

  ListOf<ChapterRewardListItem> rows{this, "ListContent"};
  Element<ScrollView> scrollView{this, "ScrollView"};
  Element<Node> ListContent{this, "ListContent"};
};

SCREEN(DungeonRewardUI, .Layer = UILayer::Top)
