#include "engine/ui/Button.h"

namespace {

// A button that acts when it is touched, without waiting for the finger to lift.
class QuickButton : public Button {
  COMPONENT(QuickButton, Button)
 protected:
  void OnPointerDown(PointerEvent& event) override {
    Button::OnPointerDown(event);
    Button::OnPointerClick(event);
  }
  void OnPointerClick(PointerEvent&) override {}
};
COMPONENT_SOURCE(QuickButton)

}  // namespace
