/*
 * A tap raises clicked under an Acting; Click skips the pause and BeforeTap too.
 */
#include "engine/ui/Button.h"

#include "engine/base/Acting.h"

COMPONENT_SOURCE(Button)

Button* Button::Of(const Cause& cause) { return dynamic_cast<Button*>(cause.control.Get()); }

void Button::Click() {
  if (Ready()) OnTap();
}

void Button::OnTap() {
  Acting acting(Acting::TapOn(this));
  Raise(clicked);
}
