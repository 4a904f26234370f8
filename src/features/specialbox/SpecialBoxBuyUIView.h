#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/UIContext.h"

// Sells the treasure bowl, with the gems that the special box's tasks have saved in it.
class SpecialBoxBuyUIView : public UIView {
  COMPONENT(SpecialBoxBuyUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Draw();
  void Buy();

  Element<Node> savings{this, "savings"};
  Element<Slider> savingsBar{this, "savingsBar"};
  Element<Text> ValueText{this, "ValueText"}, TipText{this, "TipText"};
  Element<PackPriceLabel> BuyText{this, "BuyText"};
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<Node> Bought{this, "Bought"};
};

SCREEN(SpecialBoxBuyUI, .Layer = UILayer::Top)
