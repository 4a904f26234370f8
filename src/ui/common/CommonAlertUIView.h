#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// A question that the player confirms or cancels:
//
//   UIManager::Instance().Open<CommonAlertUIContext>(
//       AlertArguments{.content = "Reset all talents?", .onConfirm = [this] { Reset(); }});
//
// Texts that are left out stay as in the view file.
struct AlertArguments {
  // The key under which the player may silence the question for today. Open it with
  // AskUnlessSilenced.
  std::string saveKey;
  std::string content, title, cancel, confirm;
  // For CommonBuyAlertUI: the item to pay with, how many, and the item that is bought.
  int32_t costId = 0;
  int64_t cost = 0;
  int32_t targetId = 0;
  FIELDS(saveKey, content, title, cancel, confirm, costId, cost, targetId)

  std::vector<SpriteRef> sprites;  // the pictures for <sprite=0> and so on in the content
  std::function<void()> onConfirm, onCancel, onClose;
};

// Opens the question, with its price if it has one. One that the player has silenced for today
// counts as confirmed.
void AskUnlessSilenced(const AlertArguments& question);

class CommonAlertUIView : public UIView {
  COMPONENT(CommonAlertUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnShow(AlertArguments question);
  void OnStart() override;

  AlertArguments alert;
  Element<Toggle> tglNoTips{this, "tglNoTips"};

 private:
  void Answer(const std::function<void()>& action);

  Element<Button> btnCancel{this, "btnCancel"}, btnConfirm{this, "btnConfirm"};
  Element<Text> txtTitle{this, "txtTitle"}, txtContent{this, "txtContent"};
  Element<Text> txtCancel{this, "txtCancel"}, txtConfirm{this, "txtConfirm"};
};

SCREEN(CommonAlertUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

class CommonBuyAlertUIView : public CommonAlertUIView {
  COMPONENT(CommonBuyAlertUIView, CommonAlertUIView)
 protected:
  void OnShow(AlertArguments question);

 private:
  Element<Text> txtCost{this, "txtCost"};
  Element<Image> imgReplace{this, "imgReplace"}, imgCost{this, "imgCost"};
};

SCREEN(CommonBuyAlertUI, .Layer = UILayer::Top, .HideDragonGrid = false)
