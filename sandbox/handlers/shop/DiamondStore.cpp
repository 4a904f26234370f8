#include "sandbox/Handler.h"
#include "sandbox/world/Stores.h"

namespace Sandbox {
namespace {

Command getDiamondShopData("GetDiamondShopData",
                           [](Player& player) { return GoodsOfStore(player, kDiamondStore); });

Command getDiamondShopDataById("GetDiamondShopDataById", [](Player& player, int32_t configId) {
  return GoodsOfRow(player, kDiamondStore, configId);
});

Command buyDiamondShopItem("BuyDiamondShopItem", [](Player& player, int32_t id, int64_t count) {
  return BuyFromStore(player, kDiamondStore, id, count);
});

}  // namespace
}  // namespace Sandbox
