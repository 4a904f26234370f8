#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/talents/TalentGetItem.h"
#include "ui/UIContext.h"

// Offers to pay for missing feathers with gems. The opener sets the actions once the view exists.
class TalentBuyFeatherUIView : public UIView {
  COMPONENT(TalentBuyFeatherUIView, UIView)
 public:
  OwnedCallback<> ConfirmAction, CancelAction;

 protected:
  void OnShow(int64_t cost);
  void OnStart() override;

 private:
  void Confirm();

  int64_t diamondCostNum = 0;
  bool IsUsedDiamondDefaultInCallGenie = false;  // until the box is tapped, whatever it shows
  Element<Button> ConfirmBtn{this, "ConfirmBtn"}, CancelBtn{this, "CancelBtn"};
  Element<Text> TipsText{this, "TipsText"}, CountText{this, "CountText"};
  Element<Toggle> SelectBtn{this, "SelectBtn"};
};

SCREEN(TalentBuyFeatherUI)

// Reveals many talents, one after the other. A tap hurries it, and at the end closes it.
class GenisWishGainUIView : public UIView {
  COMPONENT(GenisWishGainUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnShow(List<Ptr<AssertUpdate>> gains, float delay = TalentGetItem::kRevealInterval);

 private:
  TalentGetItem::Cells cells;
  size_t _playIndex = 0;
  double _playTime = 0;
  float _delayTime = 0;  // seconds between two cells
  Element<Node> layerContent{this, "layerContent"};
  Element<Button> btnMask{this, "btnMask"};
};

SCREEN(GenisWishGainUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Queues = true)

// The chances of a summon. All its content is in the view file.
class TalentCallDetailUIView : public UIView {
  COMPONENT(TalentCallDetailUIView, UIView)
};

SCREEN(TalentCallDetailUI)
