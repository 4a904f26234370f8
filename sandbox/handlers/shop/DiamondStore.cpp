#include <algorithm>
#include <limits>

#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Purchases.h"

namespace Sandbox {
namespace {

constexpr int32_t kDiamondStore = 0;  // the ShopType

PurchaseCounts& StoreCountsOf(Player& player) { return player.Own<PurchaseCounts>("DiamondStore"); }

Ptr<ShopConfig> FindStoreRow(int32_t configId) {
  auto& row = Lookup<ShopConfig>(configId);
  if (!row || row->ShopType != kDiamondStore) throw Refusal("The store doesn't sell this");
  return row;
}

int32_t PurchasesLeft(Player& player, const ShopConfig& row) {
  int64_t bought = StoreCountsOf(player).Get(row.Id, row.LimitType);
  return int32_t(std::max<int64_t>(row.LimitCount - bought, 0));
}

// PurchasedCount stays 0: LimitCount is what is left, and the client would subtract it again.
UnionDailyShop GoodsOf(Player& player, const ShopConfig& row) {
  UnionDailyShop goods;
  goods.ConfigId = row.Id;
  goods.AssetId = row.AssetId;
  goods.AssetCount = row.AssetCount;
  goods.BuyCostId = row.BuyCostId;
  goods.BuyCostCount = row.BuyCostCount;
  goods.LimitType = row.LimitType;
  goods.LimitCount = PurchasesLeft(player, row);
  goods.IsUnlock = true;
  return goods;
}

Command getDiamondShopData("GetDiamondShopData", [](Player& player) {
  std::vector<UnionDailyShop> shelf;
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>())
    if (row->ShopType == kDiamondStore) shelf.push_back(GoodsOf(player, *row));
  return shelf;
});

Command getDiamondShopDataById("GetDiamondShopDataById", [](Player& player, int32_t configId) {
  return GoodsOf(player, *FindStoreRow(configId));
});

Items BuyFromStore(Player& player, int32_t configId, int64_t count) {
  auto row = FindStoreRow(configId);
  if (count < 1 || count > std::numeric_limits<int32_t>::max()) throw Refusal("Invalid count");
  if (row->LimitType > 0 && count > PurchasesLeft(player, *row)) throw Refusal("Sold out");
  Pay(player, {{row->BuyCostId, row->BuyCostCount * count}});
  StoreCountsOf(player).Add(row->Id, row->LimitType, count);
  Items gains = {{row->AssetId, row->AssetCount * count}};
  Grant(player, gains);
  return gains;
}
Command buyDiamondShopItem("BuyDiamondShopItem", &BuyFromStore);

}  // namespace
}  // namespace Sandbox
