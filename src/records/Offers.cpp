#include "records/Offers.h"

#include <algorithm>

#include "foundation/config/Shop.h"
#include "foundation/utils/Times.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"

namespace Offers {
namespace {

// A step pack has the type of its first part.
PackType OfferTypeOf(const LimitGiftPack& pack) {
  auto& own = Lookup<RechargeConfig>(pack.Id);
  if (!own) return PackType::None;
  if (pack.Step == 0) return own->RechargeType;
  if (pack.SubRechargeId.empty()) return PackType::None;
  auto& part = Lookup<RechargeConfig>(pack.SubRechargeId[0]);
  return part ? part->RechargeType : PackType::None;
}

bool IsBoughtUp(const Offer& offer) {
  return std::ranges::all_of(offer, [](auto& pack) { return pack->IsBuy; });
}

// An offer's position among the others. A dropped offer leaves its place empty.
struct OfferPlace {
  PackType type;
  Offer packs;
};

}  // namespace

bool IsBuy(const GamePlayerData& player, int32_t id) {
  auto pack = player.FirstPack.Get(id);
  return pack && pack->BuyTime > 0;
}

bool IsRevice(const GamePlayerData& player, int32_t id, int32_t day) {
  auto pack = player.FirstPack.Get(id);
  return pack && (day == 3 ? pack->ReceiveDay3 : pack->Receive);
}

bool IsCanRevice(const GamePlayerData& player, int32_t id, int32_t day) {
  return IsBuy(player, id) && !IsRevice(player, id, day) &&
         Utils::IsNextDay(player.FirstPack.Get(id)->BuyTime, day - 1) && Lookup<RechargeConfig>(id);
}

bool IsCanReviceAny(const GamePlayerData& player, int32_t id) {
  return IsCanRevice(player, id, 2) || IsCanRevice(player, id, 3);
}

bool IsFinished(const GamePlayerData& player, int32_t id) {
  return IsRevice(player, id, 2) && IsRevice(player, id, 3);
}

void HandleBuy(GamePlayerData& player, int32_t id) {
  player.FirstPack[id] = New<FirstPackData>(Time::UnixSeconds());
  bool hasNext = id + 1 < kFirstPackId + kFirstPackCount && Lookup<RechargeConfig>(id + 1);
  player.FirstPackId = hasNext ? id + 1 : 0;
}

void HandleRevice(GamePlayerData& player, int32_t id, int32_t day) {
  if (auto pack = player.FirstPack.Get(id)) (day == 3 ? pack->ReceiveDay3 : pack->Receive) = true;
}

std::vector<Offer> GroupLimitedPacks(const List<Ptr<LimitGiftPack>>& packs) {
  std::vector<OfferPlace> places;
  auto find = [&](PackType type) { return std::ranges::find(places, type, &OfferPlace::type); };
  for (auto& pack : packs) {
    PackType type = OfferTypeOf(*pack);
    if (pack->Step != 0 || type == PackType::None) continue;
    if (find(type) == places.end()) places.push_back({type, kEmpty});
    Offer& offer = find(type)->packs;
    if (!FirstWith(&LimitGiftPack::Id, pack->Id, offer)) offer.push_back(pack);
  }

  std::vector<size_t> freed;
  for (size_t i = 0; i < places.size(); ++i) {
    if (!IsBoughtUp(places[i].packs)) continue;
    places[i].type = PackType::None;
    freed.push_back(i);
  }

  // A step pack takes the place of the offer of its type, or else the one that was freed last.
  for (auto& pack : packs) {
    PackType type = OfferTypeOf(*pack);
    if (pack->Step < 1 || pack->IsBuy || type == PackType::None) continue;
    if (auto same = find(type); same != places.end()) {
      same->packs = {pack};
    } else if (!freed.empty()) {
      places[freed.back()] = {type, {pack}};
      freed.pop_back();
    } else {
      places.push_back({type, {pack}});
    }
  }

  std::vector<Offer> offers;
  for (auto& place : places) {
    if (place.type == PackType::None) continue;
    std::ranges::sort(place.packs.Edit(), {}, [](auto& pack) { return pack->Id; });
    offers.push_back(place.packs);
  }
  return offers;
}

void HandleLimitedBuy(GamePlayerData& player, int32_t id) {
  auto bought = FirstWith(&LimitGiftPack::Id, id, player.GiftPacks);
  if (!bought) return;
  Offer offer;
  for (auto& pack : player.GiftPacks) {
    if (pack->Id == id) pack->IsBuy = true;
    if (pack->Step == 0 && OfferTypeOf(*pack) == OfferTypeOf(*bought)) offer.push_back(pack);
  }
  if (!IsBoughtUp(offer)) return;
  std::erase_if(player.GiftPacks.Edit(),
                [&](auto& pack) { return std::ranges::count(offer, pack) > 0; });
}

bool CountPurchase(GamePlayerData& player, int32_t id) {
  if (auto& gifts = player.DailyRechargePack; gifts && gifts->DailyGiftPack.contains(id))
    gifts->DailyGiftPack[id] = true;
  auto upgrade = player.UpgradeLimitGiftPacks.Get(id);
  if (upgrade) upgrade->BuyLimitTimes = std::max(upgrade->BuyLimitTimes - 1, 0);

  auto step = FirstWith(&LimitGiftPack::Id, id, player.GiftPacks);
  if (!step || step->Step < 1) return bool(upgrade);
  step->BuyLimitTimes = std::max(step->BuyLimitTimes - 1, 0);
  step->IsBuy = step->BuyLimitTimes == 0;
  return true;
}

void RemoveSpentUpgradePacks(GamePlayerData& player) {
  std::vector<int32_t> spent;
  for (auto& [id, pack] : player.UpgradeLimitGiftPacks)
    if (pack->EndTime <= Time::UnixSeconds() || pack->BuyLimitTimes < 1) spent.push_back(id);
  for (int32_t id : spent) player.UpgradeLimitGiftPacks.erase(id);
}

}  // namespace Offers
