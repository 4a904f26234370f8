#pragma once

#include <functional>
#include <string>

#include "engine/base/EventBus.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "foundation/config/Props.h"

// What something costs, on the button that buys it. The button is grey while the player can't pay.
class PriceLabel : public Price {
  COMPONENT(PriceLabel, Price, icon, number, color, ring, ringColor)
 public:
  void Show(std::string_view text, bool affordable = true);
  // Shows a count of an item with its icon, marked whenever the player has fewer. Fragments are
  // collected for this, so theirs stands beside how many the player has: "7/12".
  void ShowCost(int32_t itemId, int64_t count);
  // For a purchase that takes as many as the player has, but no more than `most`.
  void ShowCostUpTo(int32_t itemId, int64_t most);
  // Another item, such as gems, is paid for the missing ones: "4 (gem)300".
  void ShowCost(int32_t itemId, int64_t count, int32_t substitute,
                std::function<int64_t(int64_t stock)> priceOfMissing);
  // Whether the player has what is shown. Who doesn't is led to where it is found.
  bool RequireCost() const;
  // Also if they are paid only for what is missing.
  bool IsPrecious() const override { return Props::IsPrecious(paidWith); }
  void SetIcon(std::string_view key) { icon->SetSprite(key); }

 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  void Follow(int32_t itemId, std::function<void(int64_t stock)> draw);

  Ref<Image> icon;
  Ref<Text> number;
  // The number's look while the player can afford the price.
  Color color, ringColor;
  float ring = 0;
  bool isAffordable = true;
  int32_t costItem = 0, paidWith = 0;
  int64_t cost = 0;
  EventBus::Handle stockChanged, substituteChanged;
};
