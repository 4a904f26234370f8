#pragma once

#include <initializer_list>
#include <vector>

#include "engine/ui/Button.h"

// While it exists, these buttons stay down and take no taps. A routine holds one for a request that
// more buttons than the tapped one have to wait for, or that a dialog has sent.
class ButtonsOnHold {
 public:
  ButtonsOnHold(std::initializer_list<Button*> held) : buttons(held.begin(), held.end()) {
    for (auto& each : buttons) each->BeginWait();
  }
  ButtonsOnHold(const ButtonsOnHold&) = delete;
  ~ButtonsOnHold() {
    for (auto& each : buttons)
      if (each) each->EndWait();
  }

 private:
  std::vector<Ref<Button>> buttons;
};
