#pragma once

#include "engine/anim/Figures.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

// The victory screen, which reveals a fight's rewards one by one. What follows it goes into the
// controller's CloseAction.
class BattleSuccessUIView : public UIView {
  COMPONENT(BattleSuccessUIView, UIView)
 public:
  OwnedCallback<> CloseAction;  // runs after the controller's

  void OnShow(Map<int32_t, int32_t> counts = {});
  virtual void CloseBtnClick();

 protected:
  void OnStart() override;
  void OnDestroy() override { StopRainbow(); }
  // Stops the rain, ends the battle and closes the screen.
  void Leave();

  Element<Button> CloseBtn{this, "CloseBtn"};

 private:
  void StartRainbow();
  void StopRainbow();

  Element<SkeletonGraphic> resultSkeleton{this, "Skeleton"};
  Element<PropsUI> props{this, "PropsItem"};
  Element<Node> noRewards{this, "NoRewards"};
  Ref<Node> rainbow;
  Map<int32_t, int32_t> rewards;  // counts by item id
};

SCREEN(BattleSuccessUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)
