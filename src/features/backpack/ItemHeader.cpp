#include "features/backpack/ItemHeader.h"

#include "foundation/config/Items.h"
#include "foundation/utils/TableTexts.h"

COMPONENT_SOURCE(ItemHeader)

void ItemHeader::Show(const Ptr<PropsConfig>& item, int64_t count) {
  cell->ShowItem(item, count);
  if (!item) return;
  TitleText->SetText(ItemNameOf(item->Id));
  DescriptionText->SetText(ItemDescriptionOf(item->Id));
}

void ItemHeader::ShowAmountLine(const std::string& line) {
  AmountText->SetText(line);
  AmountText->node->SetActive(true);
}
