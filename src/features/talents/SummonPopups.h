#pragma once

#include "engine/ui/Button.h"
#include "features/talents/TalentGetItem.h"
#include "ui/UIContext.h"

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

SCREEN(GenisWishGainUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Queues = true,
       .Kind = ScreenKind::Gain)

// The chances of a summon.
class TalentCallDetailUIView : public UIView {
  COMPONENT(TalentCallDetailUIView, UIView)
 protected:
  void OnStart() override;
};

SCREEN(TalentCallDetailUI)
