#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// A notice with one button. It doesn't close itself; that is up to `OKAction`.
class TipsUIView : public UIView {
  COMPONENT(TipsUIView, UIView)
 public:
  std::string Content;
  std::function<void()> OKAction;

  // Shows a text and waits until the player has confirmed it.
  static Routine Ask(std::string text);

 protected:
  void OnShow(std::string text) { Content = std::move(text); }
  void OnStart() override;

 private:
  Element<Text> contentText{this, "ContentText"};
  Element<Button> okBtn{this, "OKBtn"};
};

SCREEN(TipsUI, .Layer = UILayer::PopupBox, .HideDragonGrid = false, .Kind = ScreenKind::Notice)
