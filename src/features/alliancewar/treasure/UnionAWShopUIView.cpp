#include "features/alliancewar/treasure/UnionAWShopUIView.h"

#include "data/EventManager.h"
#include "foundation/utils/Localize.h"
#include "net/commands/AllianceWar.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(AWStoreTabContainer)
SCREEN_SOURCE(UnionAWShopUI)

void AWStoreTabContainer::RequestGoods(OnReply<Goods> onReply) {
  Commands::GetBattleCurrencyShopData(std::move(onReply));
}

void AWStoreTabContainer::RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) {
  auto quantity = int32_t(std::min<int64_t>(count, INT32_MAX));
  OnReply<Gains> onBought = [=](const Gains& gains) {
    EventManager::PushEventClickBuyItem(std::to_string(configId), quantity);
    onReply(gains);
  };
  onBought.onLoss = onReply.onLoss;
  Commands::BuyBattleCurrencyShopItem(configId, quantity, std::move(onBought));
}

int32_t AWStoreTabContainer::FullLimit(const UnionDailyShop& goods) const {
  return goods.LimitCount;
}

bool AWStoreTabContainer::IsSoldOut(const UnionDailyShop& goods) const {
  return goods.LimitType > 0 && goods.PurchasedCount >= goods.LimitCount;
}

std::string AWStoreTabContainer::LimitText(const UnionDailyShop& goods) const {
  if (goods.LimitType == 0) return "";
  if (!IsSoldOut(goods)) {
    return Localize("AllianceWar/AW_exchange_quantityitem",
                    CountLeft(goods.LimitCount, goods.PurchasedCount), goods.LimitCount);
  }
  // This shop has two monthly kinds of limit.
  constexpr int32_t kMonthly = 3, kAlsoMonthly = 4;
  UnionDailyShop soldOut = goods;
  if (soldOut.LimitType == kAlsoMonthly) soldOut.LimitType = kMonthly;
  return StoreShelf::LimitText(soldOut);
}

void UnionAWShopUIView::OnStart() { EventManager::PushEventClickBattleShop(); }
