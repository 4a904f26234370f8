#pragma once

#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"

// Offers to take a rune back to level 1, for all that its levels have cost.
class RuneResetUIView : public UIView {
  COMPONENT(RuneResetUIView, UIView)
 protected:
  void OnShow(int32_t id);
  void OnStart() override;

 private:
  int32_t symbolId = 0;
  Element<PropsUI> gold{this, "propsItem_1"}, dust{this, "propsItem_2"};
  Element<PriceLabel> price{this, "price"};
  Element<Text> txtOwned{this, "txtOwned"};
  Element<Button> btnReset{this, "btnReset"};
};
SCREEN(RuneResetUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)
