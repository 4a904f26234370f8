#include "features/shop/StoreItem.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"

void StoreItem::Show(const Ptr<UnionDailyShop>& goods, int32_t index) {
  auto& item = Lookup<PropsConfig>(goods->AssetId);
  cell->Init(item, 0, true);
  AmountText->SetText(goods->AssetCount);
  NameText->SetText(item ? Utils::TextOf("ItemAttributes", item->Id, "_items_attribute_name") : "");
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
