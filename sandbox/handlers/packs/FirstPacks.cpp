/*
 * Sells the first packs through a command of their own, hands out their rewards for days 2 and 3,
 * and holds the patron's packs back until the first ones are bought. `FirstPackId` names the one
 * pack that can be bought now, and `FirstPack` keeps those already bought with their BuyTime. Both
 * commands test the request, record it through Offers and then grant the goods.
 */
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "records/Appearance.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/handlers/packs/Packs.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Unlocks.h"

// The three first packs, and the patron's packs that follow them.
namespace Sandbox {

bool IsShopOpen(Player& player) { return HasUnlocked(player, Feature::Shop); }

namespace {

Arrival offerFirstPack([](Player& player) {
  // Its later days count from the purchase, which can't lie ahead unless the clock was wrong.
  for (auto& [id, pack] : player.data.FirstPack)
    pack->BuyTime = std::min(pack->BuyTime, Time::UnixSeconds());
  // Only a player with no first pack gets the starting id; for one who has bought some, the
  // current id must not be set back.
  if (IsShopOpen(player) && player.data.FirstPack.empty())
    player.data.FirstPackId = Offers::kFirstPackId;
});

Command buyFirstChargePack("BuyFirstChargePack", [](Player& player, int32_t id, int32_t useCoin) {
  auto& row = Lookup<RechargeConfig>(id);
  if (!row) throw Refusal("This pack isn't on offer");
  if (id != player.data.FirstPackId) RefuseRepetition(player, "This pack isn't on offer");
  if (useCoin != 1) throw Refusal("Packs are paid in star diamonds");
  PayStarDiamonds(player, row->NowPrice);
  Offers::HandleBuy(player.data, id);

  // Equipment is granted piece by piece and the rest in one call, but the reply lists all the
  // goods together.
  Items goods = ItemsOf(row->DropItem), counted;
  for (auto& item : goods) {
    if (IsPieceOfEquipment(*Lookup<PropsConfig>(item.Id))) {
      GrantPiece(player, item.Id);
    } else {
      counted.push_back(item);
    }
  }
  Grant(player, counted);
  auto& weapon = *Lookup<AppearanceConfig>(Offers::WeaponOfFirstPack(id));
  // The look is granted before it is worn, and the push then tells the client which weapon to
  // show.
  GrantLook(player, weapon.Id);
  Looks::Wear(player.data, weapon);
  player.Push("UpdateAppearance", UpdateAppearanceData{.Arms = weapon.Id});
  return goods;
});

Command receiveFirstPack("ReceiveFirstChargePack", [](Player& player, int32_t id, int32_t day) {
  // The day is tested here because the grant below treats whatever isn't 2 as day 3 and would pay
  // out Value2.
  if ((day != 2 && day != 3) || !Offers::IsCanRevice(player.data, id, day))
    RefuseRepetition(player, "There is nothing to claim");
  Offers::HandleRevice(player.data, id, day);
  auto& row = *Lookup<RechargeConfig>(id);
  GrantAndShow(player, ItemsOf(day == 2 ? row.Value : row.Value2));
});

// They have a command of their own.
PackStep firstPacks({PackType::FirstPack},
                    {.check = [](PackPurchase&) { throw Refusal("This pack isn't on offer"); }});

void RequireAllFirstPacks(PackPurchase& sale) {
  // `FirstPack` has an entry for each pack bought, so its size tells how many there are, whichever
  // they may be.
  if (std::ssize(sale.player.data.FirstPack) < Offers::kFirstPackCount)
    throw Refusal("Buy the three first packs before this one");
}
PackStep patronPacks({PackType::Patron}, {.check = RequireAllFirstPacks});

Command getComGiftReq("GetComGiftReq", [](Player& player) {
  List<Ptr<ComGiftLimitData>> bought = kEmpty;
  for (auto& row : PacksOfType(PackType::Patron))
    if (int32_t times = TimesBought(player, *row))
      bought.push_back(New<ComGiftLimitData>(row->Id, times));
  return bought;
});

}  // namespace
}  // namespace Sandbox
