#include "features/shop/StoreConfirmDialogUIView.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/guild/Guild.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(StoreConfirmDialogUI)

int64_t MaxPurchases(const UnionDailyShop& goods, int64_t owned) {
  if (goods.IsLimited()) return goods.LimitCount;
  return goods.BuyCostCount == 0 ? 0 : owned / goods.BuyCostCount;
}

void StoreConfirmDialogUIView::OnShow(Ptr<UnionDailyShop> goods, Ptr<PropsConfig> item,
                                      std::string limitCountTips) {
  if (!goods || !item) return Close();
  data = goods;
  cell->ShowItem(item);
  TitleText->SetText(ItemNameOf(item->Id));
  DescText->SetText(ItemDescriptionOf(item->Id));
  ShowOwned(OwnText, goods->AssetId);
  ShowYouHave(txtOwned, goods->BuyCostId);
  if (goods->IsSoldOut()) limitCountTips = Localize("Shop/sold_out");
  LimitText->SetText(limitCountTips);
  LimitText->node->SetActive(!limitCountTips.empty());
  PurchaseBtn->SetInteractable(!goods->IsSoldOut());
}

void StoreConfirmDialogUIView::OnStart() {
  PurchaseBtn->OnClick([this] { Purchase(); });
  quantity->OnChange([this](int64_t count) { ShowCount(count); });
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, data->BuyCostId), [this] {
    int64_t owned = DataManager::Instance().GetPropsCount(data->BuyCostId);
    quantity->SetLimit(MaxPurchases(*data, owned));
  });
}

void StoreConfirmDialogUIView::ShowCount(int64_t count) {
  Amountlext->SetText(Utils::NumberToString(count * data->AssetCount));
  PurchaseAmountText->SetText(Localize("Common/quantity", count));
  CostText->ShowCost(data->BuyCostId, count * data->BuyCostCount);
}

void StoreConfirmDialogUIView::Purchase() {
  CloseThen([buy = BuyConfirmCallback, goods = data, count = quantity->Count()] {
    if (GetPropsCountIsMeet(goods->BuyCostId, count * goods->BuyCostCount, true))
      buy(goods->ConfigId, count);
  });
}
