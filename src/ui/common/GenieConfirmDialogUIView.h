#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// A confirmation with an optional check box and price. The opener sets the callbacks in
// OnViewCreated.
class GenieConfirmDialogUIView : public UIView {
  COMPONENT(GenieConfirmDialogUIView, UIView)
 public:
  enum class Box { None, Unticked, Ticked };

  bool isTooDear = false;  // marks the price
  std::function<void()> confirmCallback;
  std::function<void(bool)> onCheckCallback;  // gets the box's state before confirmCallback runs
  std::function<void(Text*)> onCheckBoxTextSetCallback;

  // Asks before a doubtful step, and stores the "don't ask again" box in `dontAskAgain`. The button
  // that is being tapped waits for the requests of `action`.
  static UIContext* Warn(ElementHost* opener, const std::string& question, bool& dontAskAgain,
                         std::function<void()> action);

 protected:
  void OnShow(std::string text, Box box = Box::None, std::string icon = "",
              std::string amount = "");
  void OnStart() override;

 private:
  void Confirm();

  Element<Button> confirmBtn{this, "Confirm"};
  Element<Text> Content{this, "Content"}, DiamondText{this, "DiamondText"},
      CheckBoxText{this, "CheckBoxTextBtn"};
  Element<Image> CostIcon{this, "CostIcon"};
  Element<Node> cost{this, "cost"};
  Element<Toggle> CheckBox{this, "CheckBox"};
  int32_t isCheck = 0;
};

SCREEN(GenieConfirmDialogUI, .OverrideSorting = true, .SortingOrder = 12)
