#include "engine/ui/QuickButton.h"

COMPONENT_SOURCE(QuickButton)

void QuickButton::OnPointerDown(PointerEvent& event) {
  Button::OnPointerDown(event);
  Button::OnPointerClick(event);
}
