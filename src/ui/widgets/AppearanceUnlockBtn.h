#pragma once

#include "engine/ui/Element.h"
#include "ui/widgets/PriceLabel.h"

// A button that costs items, with a red dot that its screen switches. View files write
// <CostButton/>.
class AppearanceUnlockBtn : public ElementHost {
  COMPONENT(AppearanceUnlockBtn, ElementHost)
 public:
  Element<Node> RedPoint{this, "RedPoint"};
  Element<PriceLabel> Tips{this, "Tips"};
};
