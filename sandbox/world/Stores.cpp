#include "sandbox/world/Stores.h"

#include <algorithm>
#include <limits>

#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Tables.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

PurchaseCounts& StoreCountsOf(Player& player) { return player.Own<PurchaseCounts>("Stores"); }
PurchaseCounts& MarketCountsOf(Player& player) { return player.Own<PurchaseCounts>("BlackMarket"); }

bool IsRowOpen(Player& player, const UnionDailyShop& goods) {
  constexpr int32_t kByGuildLevel = 1;
  if (goods.UnlockType != kByGuildLevel) return true;
  auto guild = GuildOf(player);
  return guild && guild->Level >= goods.UnlockRequire;
}

// Stores keep back what belongs to a feature that the player hasn't reached yet.
bool HasUseFor(const Player& player, int32_t itemId) {
  int32_t feature = Lookup<PropsConfig>(itemId)->UnlockId;
  return feature == 0 || HasLevelFor(player, Feature(feature));
}

Ptr<UnionDailyShop> GoodsOf(Player& player, const ShopConfig& row, const PurchaseCounts& counts) {
  int64_t bought = counts.Get(row.Id, row.LimitType);
  auto goods = New<UnionDailyShop>();
  goods->ConfigId = row.Id;
  goods->AssetId = row.AssetId;
  goods->AssetCount = row.AssetCount;
  goods->BuyCostId = row.BuyCostId;
  goods->BuyCostCount = row.BuyCostCount;
  goods->LimitType = row.LimitType;
  goods->LimitCount = int32_t(std::max<int64_t>(row.LimitCount - bought, 0));
  goods->PurchasedCount = int32_t(bought);
  goods->UnlockType = row.UnlockType;
  goods->UnlockRequire = row.UnlockRequire;
  goods->IsUnlock = IsRowOpen(player, *goods);
  return goods;
}

Items SellGoods(Player& player, const UnionDailyShop& goods, int64_t count,
                PurchaseCounts& counts) {
  if (count < 1 || count > std::numeric_limits<int32_t>::max()) throw Refusal("Invalid count");
  if (!goods.IsUnlock) throw Refusal("Your Alliance's level is too low");
  if (goods.LimitType > 0 && count > goods.LimitCount) throw Refusal("Sold out");
  Pay(player, {{goods.BuyCostId, goods.BuyCostCount * count}});
  counts.Add(goods.ConfigId, goods.LimitType, count);
  Items gains = {{goods.AssetId, goods.AssetCount * count}};
  Grant(player, gains);
  return gains;
}

}  // namespace

List<Ptr<UnionDailyShop>> GoodsOfStore(Player& player, int32_t shopType) {
  List<Ptr<UnionDailyShop>> shelf = kEmpty;
  for (auto& row : RowsWith(&ShopConfig::ShopType, shopType))
    if (HasUseFor(player, row->AssetId)) shelf.push_back(GoodsOfRow(player, shopType, row->Id));
  return shelf;
}

Ptr<UnionDailyShop> GoodsOfRow(Player& player, int32_t shopType, int32_t configId) {
  auto row = Lookup<ShopConfig>(configId);
  if (!row || row->ShopType != shopType) throw Refusal("The shop doesn't sell this");
  return GoodsOf(player, *row, StoreCountsOf(player));
}

Items BuyFromStore(Player& player, int32_t shopType, int32_t configId, int64_t count) {
  return SellGoods(player, *GoodsOfRow(player, shopType, configId), count, StoreCountsOf(player));
}

List<Ptr<UnionDailyShop>> GoodsOfBlackMarket(Player& player) {
  List<Ptr<UnionDailyShop>> shelf = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<BlackMarketShopConfig>())
    if (HasUseFor(player, row->AssetId))
      shelf.push_back(GoodsOf(player, *row, MarketCountsOf(player)));
  return shelf;
}

Items BuyFromBlackMarket(Player& player, int32_t configId, int64_t count) {
  auto row = Lookup<BlackMarketShopConfig>(configId);
  if (!row) throw Refusal("The black market doesn't sell this");
  PurchaseCounts& counts = MarketCountsOf(player);
  return SellGoods(player, *GoodsOf(player, *row, counts), count, counts);
}

}  // namespace Sandbox
