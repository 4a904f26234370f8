/*
 * Runs one quantity dialog in two modes: using an item, or exchanging points for a row of the
 * shop. OnShow stores the mode and must come before OnStart, which reads it to choose the item,
 * the title and the currency. A change of the paid item renews the limit of the picker, and a
 * change of the picker renews the amount and the cost.
 */
#include "features/guildboss/UnionBossUsePropDialogUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(UnionBossUsePropDialogUI)

void UnionBossUsePropDialogUIView::OnShow(int32_t id, int32_t exchanged) {
  propId = id;
  showExchange = exchanged != kNoExchange;
  exchangedCount = exchanged;
}

void UnionBossUsePropDialogUIView::OnStart() {
  if (showExchange) {
    shopConfig = Lookup<ShopConfig>(propId);
    if (!shopConfig) return Close();
    DialogTitleText->SetText(Localize("GuildBoss/exchange_title"));
  }
  ShowItem(showExchange ? shopConfig->AssetId : propId);
  LimitText->SetText(LimitCountTips);
  LimitText->node->SetActive(!LimitCountTips.empty());
  PurchaseBtn->OnClick([this] { onPurchaseClick(); });
  quantity->OnChange([this](int64_t count) { ShowCount(count); });
  // The item that is spent, and whose changes therefore move the limit: the row's currency, or the
  // used item itself.
  int32_t paid = showExchange ? shopConfig->BuyCostId : propId;
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, paid), [this] {
    LimitCount =
        showExchange ? CountExchangesLeft() : DataManager::Instance().GetPropsCount(propId);
    quantity->SetLimit(LimitCount);
  });
}

void UnionBossUsePropDialogUIView::ShowItem(int32_t itemId) {
  auto& item = Lookup<PropsConfig>(itemId);
  if (!item) return;
  IconImage->ShowItem(item);
  TitleText->SetText(ItemNameOf(itemId));
  DescText->SetText(ItemDescriptionOf(itemId));
  ShowOwned(OwnText, itemId);
}

int64_t UnionBossUsePropDialogUIView::CountExchangesLeft() const {
  // Also keeps the division below from a divisor of zero.
  if (shopConfig->BuyCostCount < 1) return 0;
  int64_t points = DataManager::Instance().GetPropsCount(shopConfig->BuyCostId);
  // The tighter of two bounds. With a limit of 10, 4 exchanges made and 50 points at 20 each, 6
  // are allowed but 2 affordable, so the result is 2.
  return std::min(int64_t(shopConfig->LimitCount) - exchangedCount,
                  points / shopConfig->BuyCostCount);
}

void UnionBossUsePropDialogUIView::ShowCount(int64_t count) {
  if (showExchange) {
    PurchaseAmountText->SetText(Localize("GuildBoss/gain", count * shopConfig->AssetCount));
    CostText->ShowCost(shopConfig->BuyCostId, count * shopConfig->BuyCostCount);
  } else {
    PurchaseAmountText->SetText(Localize("Common/quantity", count));
    CostText->ShowCost(propId, count);
  }
}

void UnionBossUsePropDialogUIView::onPurchaseClick() {
  if (!CostText->RequireCost()) return;
  if (LimitCount < 1) return Toast::Show("Common/out_of_purchase");
  // Callback, id and count are copied, so that the confirmation doesn't read the dialog once it
  // has closed.
  CloseThen([confirm = BuyConfirmCallback, id = propId, count = quantity->Count()] {
    confirm(id, count);
  });
}
