#pragma once

#include "ui/common/PropsUI.h"

// The head of a dialog about one item: its cell, its name, a line for how many the player has, and
// its description. View files write <ItemHeading/>.
class ItemHeader : public ElementHost {
  COMPONENT(ItemHeader, ElementHost)
 public:
  // The cell shows the count, unless it is 0.
  void Show(const Ptr<PropsConfig>& item, int64_t count);
  void ShowOwnedLine(int32_t itemId);

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};
