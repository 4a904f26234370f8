#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Trades egg shells for a dragon.
class PopupChangeDragonUIView : public UIView {
  COMPONENT(PopupChangeDragonUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateText();
  void ChangeDragon();

  Element<Text> ammountTxt{this, "AmmountText"};
  Element<Image> ammountFill{this, "AmmountFill"};
  Element<Button> ChangeBtn{this, "ChangeBtn"};
};

SCREEN(PopupChangeDragonUI, .Layer = UILayer::Top)
