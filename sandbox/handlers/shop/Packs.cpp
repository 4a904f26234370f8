#include "sandbox/handlers/packs/Packs.h"

#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Purchases.h"

namespace Sandbox {
namespace {

Command dragonCrystalPay("DragonCrystalPay",
                         [](Player& player, int32_t rechargeId, List<int32_t> choices) {
                           auto row = Lookup<RechargeConfig>(rechargeId);
                           if (!row) throw Refusal("No such pack");
                           SellPack(player, *row, choices);
                           return List<int32_t>{rechargeId};
                         });

Command getDailyPurchase("GetDailyPurchase", [](Player& player, PackType type) {
  DailyRechargeData packs{kEmpty, Today().SecondsLeft()};
  for (auto& row : PacksOfType(type))
    packs.List.push_back(New<DailyRechargeItemData>(row->Id, TimesBought(player, *row),
                                                    ChosenItemsOf(player, *row)));
  return packs;
});

Command getFirstPay("GetFirstPay", BoughtPacks);

// An offer's Value is its bonus.
void AddFirstPurchaseBonus(PackPurchase& purchase) {
  if (TimesBought(purchase.player, purchase.row) == 0)
    AddItems(purchase.goods, ItemsOf(purchase.row.Value));
}
PackStep gemOffers({PackType::Gems}, {.check = AddFirstPurchaseBonus});

}  // namespace
}  // namespace Sandbox
