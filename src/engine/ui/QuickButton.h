#pragma once

#include "engine/ui/Button.h"

// A button that acts when it is touched, without waiting for the finger to lift.
class QuickButton : public Button {
  COMPONENT(QuickButton, Button)
 protected:
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}
};
