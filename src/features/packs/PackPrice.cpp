/*
 * Switches a label between a price in star diamonds and a word, with exactly one of the two
 * visible after each call.
 */
#include "features/packs/PackPrice.h"

#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(PackPriceLabel)

void PackPriceLabel::Show(const RechargeConfig& pack) {
  bool isFree = pack.NowPrice < 1;
  // A label outside such a button has no look to paint. Own is set for priced packs because the
  // same label may have shown a free one before.
  if (auto* look = node->GetInParents<ButtonLook>())
    look->Show(isFree ? ButtonPaint::Gold : ButtonPaint::Own);
  if (isFree) return ShowWord(Localize("Common/free"));
  cost->ShowCost(Props::StarDiamonds, pack.NowPrice);
  cost->node->SetActive(true);
  word->node->SetActive(false);
}

void PackPriceLabel::ShowWord(std::string_view text) {
  // The hidden price is set to 0 so that it doesn't keep the cost of an earlier pack.
  cost->ShowCost(Props::StarDiamonds, 0);
  word->SetText(text);
  word->node->SetActive(true);
  cost->node->SetActive(false);
}
