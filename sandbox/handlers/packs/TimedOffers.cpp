#include <algorithm>

#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/packs/Packs.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Purchases.h"

// Limited packs, which are offered when an item runs short, and the upgrade packs of a promotion.
// Each new offer opens a window in the client, so a player gets at most one a day.
namespace Sandbox {
namespace {

struct OfferHistory {
  int64_t lastDay = -1;
  int32_t upgradePacks = 0;  // how many have been offered
  FIELDS(lastDay, upgradePacks)
};

OfferHistory& OffersOf(Player& player) { return player.Own<OfferHistory>("Offers"); }

bool IsOfferDue(Player& player) {
  return IsShopOpen(player) && OffersOf(player).lastDay != Today().number;
}

void RemoveEndedOffers(Player& player) {
  for (auto& pack : player.data.GiftPacks)
    pack->ReceivedTime = std::min(pack->ReceivedTime, Time::UnixSeconds());
  for (auto& [id, pack] : player.data.UpgradeLimitGiftPacks)
    if (auto& row = Lookup<RechargeConfig>(id))
      pack->EndTime = std::min(pack->EndTime, Time::UnixSeconds() + row->LastTime);
  std::erase_if(player.data.GiftPacks.Edit(), [](auto& pack) { return pack->GetNewTime() <= 0; });
  Offers::RemoveSpentUpgradePacks(player.data);
}
Arrival forgetEndedOffers(RemoveEndedOffers);

Ptr<LimitGiftPack> FindLimitedPack(Player& player, int32_t id) {
  RemoveEndedOffers(player);
  return FirstWith(&LimitGiftPack::Id, id, player.data.GiftPacks);
}

// The type is that of a plain offer, or of the parts of the step pack. Returns none for others.
Offers::Offer MakeLimitedOffer(PackType type) {
  Offers::Offer offer;
  if (type < PackType::ForgeOffer || type > PackType::StepPart) return offer;
  for (auto& row : PacksOfType(type == PackType::StepPart ? PackType::StepPack : type)) {
    auto pack = New<LimitGiftPack>(row->Id, row->LastTime);
    pack->BuyLimitTimes = row->BuyNum;
    if (type == PackType::StepPart) {
      pack->Step = 1;
      for (auto& part : PacksOfType(PackType::StepPart)) pack->SubRechargeId.push_back(part->Id);
    }
    offer.push_back(pack);
  }
  return offer;
}

// A reply of false lets the client show where the item is found.
Command checkLimitGiftPack("CheckLimitGiftPack", [](Player& player, PackType type) {
  Offers::Offer offer = MakeLimitedOffer(type);
  if (offer.empty() || !IsOfferDue(player) || FindLimitedPack(player, offer[0]->Id)) return false;
  OffersOf(player).lastDay = Today().number;
  if (type == PackType::StepPart) ResetPacks(player, PackType::StepPack);
  auto& all = player.data.GiftPacks.Edit();
  for (auto& pack : offer) all.insert(all.begin(), pack);
  player.Push("LimitGiftPackAdd", offer);
  return true;
});

Command buyLimitGiftPack("BuyLimitGiftPack", [](Player& player, int32_t id, int32_t useCoin) {
  auto pack = FindLimitedPack(player, id);
  if (!pack || pack->Step > 0) throw Refusal("This offer has ended");
  if (pack->IsBuy) throw Refusal("Sold out");
  if (useCoin != 1) throw Refusal("Packs are paid in star diamonds");
  auto& row = *Lookup<RechargeConfig>(id);
  PayStarDiamonds(player, row.NowPrice);
  Offers::HandleLimitedBuy(player.data, id);
  Items goods = ItemsOf(row.DropItem);
  Grant(player, goods);
  return goods;
});

// Plain packs have a command of their own, and the parts are only sold together.
PackStep limitedPacks({PackType::ForgeOffer, PackType::DragonOffer, PackType::SoulOffer,
                       PackType::StepPart},
                      {.check = [](PackPurchase&) { throw Refusal("This pack isn't on offer"); }});

void AddStepParts(PackPurchase& sale) {
  auto pack = FindLimitedPack(sale.player, sale.row.Id);
  if (!pack) throw Refusal("This offer has ended");
  Items parts;
  for (int32_t part : pack->SubRechargeId)
    AddItems(parts, ItemsOf(Lookup<RechargeConfig>(part)->DropItem));
  sale.goods.insert(sale.goods.end(), parts.begin(), parts.end());
}

void RequireUpgradePack(PackPurchase& sale) {
  RemoveEndedOffers(sale.player);
  if (!sale.player.data.UpgradeLimitGiftPacks.contains(sale.row.Id))
    throw Refusal("This offer has ended");
}

void CountOfferPurchase(const PackPurchase& sale) {
  Offers::CountPurchase(sale.player.data, sale.row.Id);
}

PackStep stepPacks({PackType::StepPack}, {.check = AddStepParts, .apply = CountOfferPurchase});
PackStep upgradePacks({PackType::Upgrade},
                      {.check = RequireUpgradePack, .apply = CountOfferPurchase});

// The packs take turns. Returns false when the next one is still on offer.
bool AddUpgradePack(Player& player) {
  RemoveEndedOffers(player);
  auto rows = PacksOfType(PackType::Upgrade);
  int32_t& offered = OffersOf(player).upgradePacks;
  auto& row = *rows[size_t(offered) % rows.size()];
  if (player.data.UpgradeLimitGiftPacks.contains(row.Id)) return false;
  ++offered;
  ResetPacks(player, PackType::Upgrade);
  player.data.UpgradeLimitGiftPacks[row.Id] =
      New<UpgradeLimitGiftPack>(row.Id, row.BuyNum, Time::UnixSeconds() + row.LastTime);
  return true;
}

Veteran veteransUpgradePacks([](Player& player) {
  AddUpgradePack(player);
  AddUpgradePack(player);
});

}  // namespace

void OfferUpgradePack(Player& player) {
  if (!IsOfferDue(player) || !AddUpgradePack(player)) return;
  OffersOf(player).lastDay = Today().number;
  player.Push("UpgradeLimitGiftPackUpdate", player.data.UpgradeLimitGiftPacks);
}

}  // namespace Sandbox
