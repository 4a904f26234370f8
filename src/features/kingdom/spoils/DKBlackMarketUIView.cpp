#include "features/kingdom/spoils/DKBlackMarketUIView.h"

#include "foundation/config/Shop.h"
#include "net/commands/GuildWar.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(BlackMarketShelf)
SCREEN_SOURCE(DKBlackMarketUI)

void BlackMarketShelf::RequestGoods(OnReply<Goods> onReply) {
  Commands::DKGetShopData(std::move(onReply));
}

void BlackMarketShelf::RequestPurchase(int32_t configId, int64_t count, OnReply<Gains> onReply) {
  auto quantity = int32_t(std::min<int64_t>(count, INT32_MAX));
  Commands::DKBuyShopItem(configId, quantity, std::move(onReply));
}

int32_t BlackMarketShelf::FullLimit(const UnionDailyShop& goods) const {
  auto& row = Lookup<BlackMarketShopConfig>(goods.ConfigId);
  return row ? row->LimitCount : 0;
}
