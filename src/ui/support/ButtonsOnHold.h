#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/ui/Button.h"

// While it exists, these buttons stay down and take no taps. A routine holds one for a request that
// more buttons than the tapped one have to wait for, or that a dialog has sent.
class ButtonsOnHold {
 public:
  ButtonsOnHold(std::initializer_list<Button*> held) {
    for (Button* each : held) Hold(each);
  }
  // Holds all buttons within these nodes.
  ButtonsOnHold(std::initializer_list<Node*> groups) {
    for (Node* group : groups) group->EachInChildren<Button>([this](Button* each) { Hold(each); });
  }
  ButtonsOnHold(const ButtonsOnHold&) = delete;
  ~ButtonsOnHold() {
    for (auto& each : buttons)
      if (each) each->EndWait();
    for (auto& each : grey)
      if (each) each->SetInteractable(true);
  }
  // Shows that it takes longer than a reply.
  void TurnGrey() {
    std::ranges::copy_if(buttons, std::back_inserter(grey),
                         [](auto& each) { return each && each->Interactable(); });
    for (auto& each : grey) each->SetInteractable(false);
  }

 private:
  void Hold(Button* button) {
    button->BeginWait();
    buttons.emplace_back(button);
  }

  std::vector<Ref<Button>> buttons, grey;
};
