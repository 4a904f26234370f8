#pragma once

#include "engine/ui/Element.h"
#include "ui/widgets/PriceLabel.h"

// A button that costs items, with a red dot that its screen switches. View files write
// <CostButton/>.
class AppearanceUnlockBtn : public ElementHost {
  COMPONENT(AppearanceUnlockBtn, ElementHost)
 public:
  // Shows how many the player has and how many are needed: "14/10".
  void SetProps(int32_t propsId, int64_t needCount);
  // Shows only how many are needed.
  void SetProps2(int32_t propsId, int64_t needCount) { Tips->ShowCost(propsId, needCount); }

  Element<Node> RedPoint{this, "RedPoint"};

 private:
  Element<PriceLabel> Tips{this, "Tips"};
};
