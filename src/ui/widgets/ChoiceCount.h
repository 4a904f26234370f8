#pragma once

#include "engine/ui/Text.h"

// Tells how much of a choice the player has made. The text turns green once the choice is complete.
class ChoiceCount : public Component {
  COMPONENT(ChoiceCount, Component)
 public:
  static void Show(Text& label, std::string_view count, bool isComplete);

 private:
  Color open;  // the look of the view
};
