#pragma once

#include "features/dragons/DragonWidgets.h"
#include "ui/UIContext.h"

// Presents a dragon, with a picture of it to share.
class DragonPresentation : public UIView {
  COMPONENT_BASE(DragonPresentation, UIView)
 protected:
  void Present(DragonDetail& dragon);

  Element<DragonSkillSlots> skills{this, "entries"};

 private:
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"}, SkelShare{this, "SkelShare"};
  Element<Text> DragonName{this, "DragonName"}, ShareName{this, "ShareName"};
  Element<Image> banner{this, "nameBanner"};
  Element<DragonPercentages> percentages{this, "percentages"};
};

// A dragon that has just been captured.
class DragonRewardUIView : public DragonPresentation {
  COMPONENT(DragonRewardUIView, DragonPresentation)
 protected:
  void OnShow(Ptr<DragonDetail> data);
};

SCREEN(DragonRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Queues = true,
       .Kind = ScreenKind::Gain)

// A dragon before and after it has gained stars.
class DragonEatSuccessUIView : public DragonPresentation {
  COMPONENT(DragonEatSuccessUIView, DragonPresentation)
 protected:
  void OnShow(Ptr<DragonDetail> data, Ptr<DragonDetail> newData);

 private:
  Element<DragonPercentages> newPercentages{this, "newPercentages"};
  Element<DragonStarsView> Star1{this, "Star1"}, Star2{this, "Star2"};
};

SCREEN(DragonEatSuccessUI, .Kind = ScreenKind::Gain)
