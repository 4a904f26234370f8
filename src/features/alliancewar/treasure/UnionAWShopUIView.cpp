/*
 * Connects the store shelf to the commands of the war shop and logs its events, one when the
 * screen opens and one for each purchase that is answered with gains.
 */
#include "features/alliancewar/treasure/UnionAWShopUIView.h"

#include "data/EventManager.h"
#include "net/commands/AllianceWar.h"
#include "records/Common.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(AWStoreTabContainer)
SCREEN_SOURCE(UnionAWShopUI)

void AWStoreTabContainer::RequestGoods(OnReply<Goods> onReply) {
  Commands::GetBattleCurrencyShopData(std::move(onReply));
}

void AWStoreTabContainer::RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) {
  // Capped before the cast, which would otherwise turn a count above INT32_MAX into another
  // number.
  auto quantity = int32_t(std::min<int64_t>(count, INT32_MAX));
  Commands::BuyBattleCurrencyShopItem(configId, quantity, [=](const Gains& gains) {
    EventManager::PushEventClickBuyItem(std::to_string(configId), quantity);
    onReply(gains);
  });
}

void UnionAWShopUIView::OnStart() { EventManager::PushEventClickBattleShop(); }
