#include "engine/ui/Button.h"

#include <utility>

COMPONENT_SOURCE(Button)

namespace {

Ref<Button> tappedButton;

}  // namespace

Button* Button::Tapped() { return tappedButton.Get(); }

void Button::Click() {
  if (Ready()) OnTap();
}

void Button::OnTap() {
  Ref<Button> outer = std::exchange(tappedButton, this);
  Raise(clicked);
  tappedButton = outer;
}
