#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/widgets/PriceLabel.h"

struct RechargeConfig;

// What a pack costs, marked while the player has too few star diamonds: the view <PackPrice/>. The
// button of a free pack is gold.
class PackPriceLabel : public ElementHost {
  COMPONENT(PackPriceLabel, ElementHost)
 public:
  void Show(const RechargeConfig& pack);
  // Shows a word in place of the price.
  void ShowWord(std::string_view text);

 private:
  Element<PriceLabel> cost{this, "cost"};
  Element<Text> word{this, "word"};
};
