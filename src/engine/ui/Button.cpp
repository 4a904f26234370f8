#include "engine/ui/Button.h"

#include <utility>

#include "engine/base/Acting.h"

COMPONENT_SOURCE(Button)

namespace {

Ref<Button> tappedButton;

}  // namespace

Button* Button::Tapped() { return tappedButton.Get(); }

void Button::Click() {
  if (Ready()) OnTap();
}

void Button::OnTap() {
  Acting acting(Acting::TapOn(this));
  Ref<Button> outer = std::exchange(tappedButton, this);
  Raise(clicked);
  tappedButton = outer;
}
