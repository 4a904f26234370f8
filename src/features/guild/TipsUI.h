#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// On a button: a red dot and two lines that the screen fills.
class TipsUI : public ElementHost {
  COMPONENT(TipsUI, ElementHost)
 public:
  Element<Node> Tips{this, "Tips"};
  Element<Text> message1{this, "message1"}, message2{this, "message2"};

  void Show() { Tips->SetActive(true); }
  void Hide() { Tips->SetActive(false); }
};
