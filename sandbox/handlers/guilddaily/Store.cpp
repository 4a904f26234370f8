/*
 * Lists the guild store's goods and sells them to members through the general store functions. Its
 * red point is due while something free can still be had.
 */
#include <algorithm>

#include "sandbox/Handler.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Stores.h"

namespace Sandbox {
namespace {

constexpr int32_t kDailyLimit = 1;

Command getShop("GetUnionShopData", [](Player& player) {
  auto store = GuildAsSeenBy(player, *RequireGuild(player));
  store->DailyShop = kEmpty;
  store->WeeklyShop = kEmpty;
  // Any limit other than the daily one puts goods in the weekly list.
  for (auto& goods : GoodsOfStore(player, kGuildStore))
    (goods->LimitType == kDailyLimit ? store->DailyShop : store->WeeklyShop).push_back(goods);
  return store;
});

Command buyShopItem("BuyUnionShopItem", [](Player& player, int32_t configId, int32_t count) {
  RequireGuild(player);
  Items gains = BuyFromStore(player, kGuildStore, configId, count);
  // Taking the free goods may settle the point, so the record of sent points is renewed here.
  SendGuildReminders(player);
  return gains;
});

GuildReminder remindOfFreeGoods(EBadgeIDEnum::Union_Store, [](Player& player, UnionData&) {
  // Free goods count while they're unlocked and their limit isn't used up.
  return std::ranges::any_of(GoodsOfStore(player, kGuildStore), [](auto& goods) {
    return goods->BuyCostCount == 0 && goods->IsUnlock && goods->LimitCount > 0;
  });
});

}  // namespace
}  // namespace Sandbox
