#pragma once

#include "records/guild/Guild.h"
#include "sandbox/world/Items.h"

// The stores whose goods are the rows of ShopConfig with one ShopType.
namespace Sandbox {

constexpr int32_t kDiamondStore = 0, kGuildStore = 1, kPeakStore = 2;

// Each row's `LimitCount` is the number of purchases that are left.
List<Ptr<UnionDailyShop>> GoodsOfStore(Player& player, int32_t shopType);
Ptr<UnionDailyShop> GoodsOfRow(Player& player, int32_t shopType, int32_t configId);
// Checks the row's limit and guild level, takes the price, and returns what it has granted.
Items BuyFromStore(Player& player, int32_t shopType, int32_t configId, int64_t count);

// The same for the rows of BlackMarketShopConfig.
List<Ptr<UnionDailyShop>> GoodsOfBlackMarket(Player& player);
Items BuyFromBlackMarket(Player& player, int32_t configId, int64_t count);

}  // namespace Sandbox
