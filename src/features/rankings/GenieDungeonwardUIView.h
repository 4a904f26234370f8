#pragma once

#include "features/rankings/PvPRewardListItem.h"
#include "ui/lists/ListOf.h"

// Lists what the places of a ranking earn.
class GenieDungeonwardUIView : public UIView {
  COMPONENT(GenieDungeonwardUIView, UIView)
 public:
  void OnShow(int32_t rankType);

 private:
  ListOf<PvPRewardListItem> prizes{this, "prizes"};
};

SCREEN(GenieDungeonwardUI, .Layer = UILayer::Middle)
