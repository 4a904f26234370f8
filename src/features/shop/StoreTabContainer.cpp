#include "features/shop/StoreTabContainer.h"

#include "net/commands/Shop.h"
#include "records/Common.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(StoreTabContainer)
COMPONENT_SOURCE(PlainStoreShelf)
SCREEN_SOURCE(StoreUI)

void StoreTabContainer::RequestGoods(OnReply<Goods> onReply) {
  Commands::GetDiamondShopData(std::move(onReply));
}

void StoreTabContainer::RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) {
  Commands::BuyDiamondShopItem(configId, count, std::move(onReply));
}

void PlainStoreShelf::FillCard(StoreItem& card, const UnionDailyShop& goods) const {
  StoreTabContainer::FillCard(card, goods);
  card.RareType(0);
  if (goods.IsSoldOut()) card.LimitTypeBuy->SetText("");
}
