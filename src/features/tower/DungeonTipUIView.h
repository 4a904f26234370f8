#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

// Asks before a pick is given up for new offers.
class DungeonTipUIView : public UIView {
  COMPONENT(DungeonTipUIView, UIView)
 public:
  void OnShow(std::function<void()> onConfirm = {});

 private:
  Element<Toggle> CheckBtn{this, "CheckBtn"};
  Element<Button> NextBtn{this, "NextBtn"};
};

SCREEN(DungeonTipUI, .Layer = UILayer::Top)
