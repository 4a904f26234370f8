#pragma once

#include "engine/anim/Figures.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/common/RewardList.h"

struct AssertUpdate;

// A prize that pops up in a burst of light.
class DragonWishGainItem : public ElementHost {
  COMPONENT(DragonWishGainItem, ElementHost)
 public:
  // `elapsed` keeps the glow of rare prizes in step with those that came earlier.
  void Init(const BattleReward& reward, float elapsed, bool skipAnimation);

 private:
  static constexpr float scaleDuration = 0.28f;

  Element<PropsUI> cell{this, "propsItemWithName"};
  Element<SkeletonGraphic> effectSkeleton{this, "effectSkeleton"};
};

// Reveals the prizes of a lottery one by one. A tap shows the rest, and the next one closes it.
class DragonWishGainUIView : public UIView {
  COMPONENT(DragonWishGainUIView, UIView)
 public:
  void OnShow(List<Ptr<AssertUpdate>> prizes);
  void DoUpdate() override;

 private:
  void MakeRoom();
  void OnTap();

  RewardList rewards;
  size_t playIndex = 0;
  double delayTime = 0.28, playTime = 0, startTime = 0;

  Element<Button> btnMask{this, "btnMask"};
  Element<Text> closeHint{this, "closeHint"};
  Element<Node> cellTemplate{this, "propsItemWithName"}, layerContent{this, "layerContent"};
};

SCREEN(DragonWishGainUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Queues = true,
       .Kind = ScreenKind::Gain)
