#pragma once

#include "engine/ui/Text.h"

// What something costs, on the button that buys it.
class Price : public Component {
  COMPONENT(Price, Component, icon, number, color, ring, ringColor)
 public:
  void Show(std::string_view text, bool affordable = true);
  void SetIcon(std::string_view key) { icon->SetSprite(key); }

 private:
  Ref<Image> icon;
  Ref<Text> number;
  // Of the number, while the player can pay.
  Color color, ringColor;
  float ring = 0;
};
