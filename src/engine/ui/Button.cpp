#include "engine/ui/Button.h"

void Button::Click() {
  if (Ready()) OnTap();
}

void Button::OnTap() { Raise(clicked); }
