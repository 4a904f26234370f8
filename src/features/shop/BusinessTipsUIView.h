#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// Either may be absent. Neither runs when the dialog is merely closed.
struct SpendActions {
  std::function<void()> ConfirmAction, CancelAction;
};

// Asks before star diamonds are spent. Screens reach it through SpendStarDiamonds.
class BusinessTipsUIView : public UIView {
  COMPONENT(BusinessTipsUIView, UIView)
 protected:
  void OnShow(std::string price, std::string name, SpendActions given = {});
  void OnStart() override;

 private:
  void CloseWith(std::function<void()> action);

  Element<Text> TipsText{this, "TipsText"}, CountText{this, "CountText"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"}, CancelBtn{this, "CancelBtn"};
  Element<Toggle> NoTipsSelect{this, "NoTipsSelect"};
  SpendActions actions;
};

SCREEN(BusinessTipsUI, .Layer = UILayer::PopupBox)
