#include "features/backpack/ItemHeader.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"

void ItemHeader::Show(const Ptr<PropsConfig>& item, int64_t count) {
  cell->Init(item, count);
  if (!item) return;
  TitleText->SetText(Utils::TextOf("ItemAttributes", item->Id, "_items_attribute_name"));
  DescriptionText->SetText(Utils::TextOf("ItemAttributes", item->Id, "_items_attribute_desc"));
}

void ItemHeader::ShowAmountLine(const std::string& line) {
  AmountText->SetText(line);
  AmountText->node->SetActive(true);
}
