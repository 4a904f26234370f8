#pragma once

#include "engine/ui/Button.h"
#include "ui/UIContext.h"

// The kinds of buff that the automatic mode prefers, and its switch.
class DungeonBuffPresetUIView : public UIView {
  COMPONENT(DungeonBuffPresetUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void SwitchAutoMode(bool isOn);
  void ShowAutoMode();

  Element<Button> StartBtn{this, "StartBtn"}, EndBtn{this, "EndBtn"};
};

SCREEN(DungeonBuffPresetUI, .Layer = UILayer::Top)
