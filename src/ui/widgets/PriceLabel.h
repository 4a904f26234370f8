#pragma once

#include "engine/base/EventBus.h"
#include "engine/ui/Text.h"

// What something costs, on the button that buys it.
class PriceLabel : public Component {
  COMPONENT(PriceLabel, Component, icon, number, color, ring, ringColor)
 public:
  void Show(std::string_view text, bool affordable = true);
  // Shows a count of an item with its icon, marked whenever the player has fewer.
  void ShowCost(int32_t itemId, int64_t count);
  void SetIcon(std::string_view key) { icon->SetSprite(key); }

 private:
  Ref<Image> icon;
  Ref<Text> number;
  // The number's look while the player can afford the price.
  Color color, ringColor;
  float ring = 0;
  EventBus::Handle stockChanged;
};
