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
  RunAsTapped([this] { Raise(clicked); });
}

void Button::RunAsTapped(const std::function<void()>& action) {
  Ref<Button> outer = std::exchange(tappedButton, this);
  action();
  tappedButton = outer;
}
