/*
 * Fills the head of a dialog in two independent steps, the item itself and the line for how many
 * the player has.
 */
#include "features/backpack/ItemHeader.h"

#include "foundation/config/Items.h"
#include "foundation/utils/TableTexts.h"
#include "ui/widgets/OwnedText.h"

COMPONENT_SOURCE(ItemHeader)

void ItemHeader::Show(const Ptr<PropsConfig>& item, int64_t count) {
  cell->ShowItem(item, count);
  // The cell has been given the null item by now, but the texts keep what they showed before.
  if (!item) return;
  TitleText->SetText(ItemNameOf(item->Id));
  DescriptionText->SetText(ItemDescriptionOf(item->Id));
}

void ItemHeader::ShowOwnedLine(int32_t itemId) {
  ShowOwned(AmountText, itemId);
  AmountText->node->SetActive(true);
}
