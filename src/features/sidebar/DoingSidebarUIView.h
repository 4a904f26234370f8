#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The panel of running events, which slides down over the main screen.
class DoingSidebarUIView : public UIView {
  COMPONENT(DoingSidebarUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ChangedName();
  void OnClickHideBtn();

  Element<Node> animator{this, "content"};
  Element<Text> nameText{this, "nameText"};
  Element<Button> background{this, "background"};
  Vec2 home;  // of the body, above the screen
  Tween slideIn, slideOut;
};

SCREEN(DoingSidebarUI, .Layer = UILayer::Bottom, .ScreenFillRate = 0)
