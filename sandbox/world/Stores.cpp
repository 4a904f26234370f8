#include "sandbox/world/Stores.h"

#include <algorithm>
#include <limits>

#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Purchases.h"

namespace Sandbox {
namespace {

PurchaseCounts& StoreCountsOf(Player& player) { return player.Own<PurchaseCounts>("Stores"); }

bool IsRowOpen(Player& player, const ShopConfig& row) {
  constexpr int32_t kByGuildLevel = 1;
  if (row.UnlockType != kByGuildLevel) return true;
  auto guild = GuildOf(player);
  return guild && guild->Level >= row.UnlockRequire;
}

}  // namespace

List<Ptr<UnionDailyShop>> GoodsOfStore(Player& player, int32_t shopType) {
  List<Ptr<UnionDailyShop>> shelf = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>())
    if (row->ShopType == shopType) shelf.push_back(GoodsOfRow(player, shopType, row->Id));
  return shelf;
}

// PurchasedCount stays 0: LimitCount is what is left, and the client would subtract it again.
Ptr<UnionDailyShop> GoodsOfRow(Player& player, int32_t shopType, int32_t configId) {
  auto row = Lookup<ShopConfig>(configId);
  if (!row || row->ShopType != shopType) throw Refusal("The store doesn't sell this");
  int64_t bought = StoreCountsOf(player).Get(row->Id, row->LimitType);
  auto goods = New<UnionDailyShop>();
  goods->ConfigId = row->Id;
  goods->AssetId = row->AssetId;
  goods->AssetCount = row->AssetCount;
  goods->BuyCostId = row->BuyCostId;
  goods->BuyCostCount = row->BuyCostCount;
  goods->LimitType = row->LimitType;
  goods->LimitCount = int32_t(std::max<int64_t>(row->LimitCount - bought, 0));
  goods->UnlockType = row->UnlockType;
  goods->UnlockRequire = row->UnlockRequire;
  goods->IsUnlock = IsRowOpen(player, *row);
  return goods;
}

Items BuyFromStore(Player& player, int32_t shopType, int32_t configId, int64_t count) {
  auto goods = GoodsOfRow(player, shopType, configId);
  if (count < 1 || count > std::numeric_limits<int32_t>::max()) throw Refusal("Invalid count");
  if (!goods->IsUnlock) throw Refusal("Your Alliance's level is too low");
  if (goods->LimitType > 0 && count > goods->LimitCount) throw Refusal("Sold out");
  Pay(player, {{goods->BuyCostId, goods->BuyCostCount * count}});
  StoreCountsOf(player).Add(configId, goods->LimitType, count);
  Items gains = {{goods->AssetId, goods->AssetCount * count}};
  Grant(player, gains);
  return gains;
}

}  // namespace Sandbox
