/*
 * Connects the shelf's requests for goods and purchases to their network commands.
 */
#include "features/kingdom/spoils/DKBlackMarketUIView.h"

#include "net/commands/GuildWar.h"
#include "records/Common.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(BlackMarketShelf)
SCREEN_SOURCE(DKBlackMarketUI)

void BlackMarketShelf::RequestGoods(OnReply<Goods> onReply) {
  Commands::DKGetShopData(std::move(onReply));
}

void BlackMarketShelf::RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) {
  // The cap keeps counts above 2147483647 from wrapping in the cast to 32 bits.
  auto quantity = int32_t(std::min<int64_t>(count, INT32_MAX));
  Commands::DKBuyShopItem(configId, quantity, std::move(onReply));
}
