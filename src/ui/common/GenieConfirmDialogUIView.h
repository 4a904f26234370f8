#pragma once

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// Asks before something is done. It is opened with
//
//   text                     and, as the last one if there shall be a box to tick, "1"; "2" when it
//   text, icon, amount       is ticked to begin with
//
// all of them texts. The opener sets the callbacks once the view is there.
class GenieConfirmDialogUIView : public UIView {
  COMPONENT(GenieConfirmDialogUIView, UIView)
 public:
  std::function<void()> confirmCallback;
  std::function<void(bool)> onCheckCallback;  // before that, with what the box says
  std::function<void(Text*)> onCheckBoxTextSetCallback;

  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(const Arguments& arguments) override;
  void OnStart() override;

 private:
  Element<Text> Content{this, "Content"}, DiamondText{this, "DiamondText"},
      CheckBoxText{this, "CheckBoxTextBtn"};
  Element<Image> CostIcon{this, "CostIcon"};
  Element<Node> cost{this, "cost"};
  Element<Toggle> CheckBox{this, "CheckBox"};
  int32_t isCheck = 0;
};

SCREEN(GenieConfirmDialogUI, .AssetKey = "GenieConfirmDialogUIView", .OverrideSorting = true,
       .SortingOrder = 12)
