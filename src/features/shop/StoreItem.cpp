#include "features/shop/StoreItem.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(StoreItem)

void StoreItem::Show(const Ptr<UnionDailyShop>& goods, int32_t index) {
  auto& item = Lookup<PropsConfig>(goods->AssetId);
  cell->ShowItem(item, 0, true);
  AmountText->SetText(goods->AssetCount);
  NameText->SetText(item ? ItemNameOf(item->Id) : "");
  if (item) NameText->SetColor(Utils::ToColor(item->TxtColor));
  LimitTypeBuy->SetText("");
  BuyContainer->SetActive(false);
  SoldOutContainer->SetActive(false);
  shelf->SetActive(index % kCardsOnShelf == 0);
}

void StoreItem::Soldout() {
  SoldOutContainer->SetActive(true);
  BuyContainer->SetActive(false);
}

void StoreItem::SellState(int32_t costId, int64_t price) {
  CostText->ShowCost(costId, price);
  SoldOutContainer->SetActive(false);
  BuyContainer->SetActive(true);
}
