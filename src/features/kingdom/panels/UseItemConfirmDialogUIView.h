#pragma once

#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/QuantityPicker.h"

// Asks how many of an item to use, from one to all. The opener sends the command.
class UseItemConfirmDialogUIView : public UIView {
  COMPONENT(UseItemConfirmDialogUIView, UIView)
 public:
  OwnedCallback<int32_t> callBack;

  void OnShow(Ptr<PropsConfig> item);

 protected:
  void OnStart() override;

 private:
  void Use();

  Element<PropsUI> propsItem{this, "PropsItem"};
  Element<Text> itemName{this, "ItemName"}, description{this, "Description"};
  Element<Text> sliderAmmount{this, "SliderAmmount"}, ownAmmont{this, "OwnAmmount"};
  Element<QuantityPicker> quantity{this, "quantity"};
  Element<Button> UseBtn{this, "UseBtn"};

  Ptr<PropsConfig> propsConfig;
};

SCREEN(UseItemConfirmDialogUI, .Layer = UILayer::Top)
