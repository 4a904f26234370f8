#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Stores.h"

namespace Sandbox {
namespace {

constexpr int32_t kMedalStore = 9;

// Unlike the other stores, this one tells the whole limit and how much of it is used.
Command getMedalShop("GetBattleCurrencyShopData", [](Player& player) {
  auto shelf = GoodsOfStore(player, kMedalStore);
  for (auto& goods : shelf) goods->LimitCount += goods->PurchasedCount;
  return shelf;
});

Command buyWithMedals("BuyBattleCurrencyShopItem",
                      [](Player& player, int32_t configId, int32_t count) {
                        return BuyFromStore(player, kMedalStore, configId, count);
                      });

}  // namespace
}  // namespace Sandbox
