#include "data/replies/Dragons.h"

#include <algorithm>

#include "data/DragonEvents.h"
#include "data/Editing.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/Hooks.h"
#include "net/commands/Dragons.h"
#include "records/Common.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"

namespace {

// A server may name the deployed dragon by its kind. Of several, that is the expected one, or else
// the best.
void Deploy(DragonGenieData& bag, int64_t idOrKind, int64_t expectedId) {
  bag.InBattleDragonId = idOrKind;
  if (idOrKind <= 0 || bag.Find(idOrKind)) return;
  auto candidates = bag.InBagOrder();
  if (auto expected = bag.Find(expectedId)) candidates.insert(candidates.begin(), expected);
  auto found = std::ranges::find(candidates, idOrKind, [](auto& each) { return each->ConfigId; });
  if (found != candidates.end()) bag.InBattleDragonId = (*found)->Number();
}

}  // namespace

void StoreDragons(GamePlayerData& player, const Ptr<DragonGenieData>& dragons) {
  // A partner that isn't in the bag counts as none, or the red points would wait for it.
  for (auto& dragon : dragons->Dragons)
    if (!dragons->Find(dragon->CooperateId)) dragon->CooperateId = 0;
  int64_t deployedBefore = player.DragonData ? int64_t(player.DragonData->InBattleDragonId) : 0;
  Deploy(*dragons, dragons->InBattleDragonId, deployedBefore);
  StoreAgain(&GamePlayerData::DragonData, player, dragons);
}

void ReserveDragonSlots(const List<Ptr<AssertUpdate>>& granted,
                        const Ptr<DragonGenieData>& bagBefore) {
  auto& bag = EditPlayer().DragonData;
  if (!bag || bag != bagBefore) return;
  for (auto& each : granted)
    for (int64_t left = std::min(each->Count, FreeDragonSlots(bag)); left > 0; --left)
      bag->Dragons.push_back(New<DragonDetail>());
}

namespace Commands {
namespace {

using namespace GameEventDef;

// The client also asks after each reconnect, when a reply to a change may have been lost.
const OnSuccess getDragonData(GetDragonData, [](const Ptr<DragonGenieData>& dragons) {
  if (auto& player = EditState().ServerData) StoreDragons(*player, dragons);
});

// Changes the bag, if the player has one, and has the screens drawn again.
template <class Change>
void ChangeBag(Change change) {
  auto& player = EditState().ServerData;
  if (!player || !player->DragonData) return;
  change(*player->DragonData);
  AnnounceChange(&DragonGenieData::Dragons);
}

using DragonBag = Ptr<DragonGenieData>;
using OfferList = List<Ptr<DragonDetail>>;

DragonBag StoredBag() {
  auto& player = EditState().ServerData;
  return player ? player->DragonData : nullptr;
}

bool AreSameKinds(const OfferList& first, const OfferList& second) {
  auto kind = [](auto& offer) { return offer->ConfigId; };
  return std::ranges::equal(first, second, {}, kind, kind);
}

// A new bag that has come since the refresh was asked for, and has its offers, has counted it.
void StoreRefresh(const DragonBag& sent, const OfferList& offers, bool isByVideo) {
  ChangeBag([&](DragonGenieData& bag) {
    bool isCounted = &bag != sent.Get() && AreSameKinds(bag.CatchList, offers);
    if (isCounted) return;
    if (isByVideo) ++bag.AdRefreshTimes;
    if (offers.IsNone()) return;
    bag.CatchList = offers;
    for (auto& offer : offers) bag.CountOffer(*offer);
    if (EditPlayer().GotLifelongCard) bag.CountCardRefresh();
  });
}

void StoreLock(int64_t id, bool isLocked) {
  ChangeBag([&](DragonGenieData& bag) {
    if (auto dragon = bag.Find(id)) dragon->IsLock = isLocked;
  });
}

const OnSuccess updateBuyList(UpdateDragonBuyList, StoredBag,
                              [](const DragonBag& sent, const OfferList& offers) {
                                if (!offers.IsNone()) StoreRefresh(sent, offers, false);
                              });
const OnSuccess updateBuyListByAd(UpdateDragonBuyListByAd, StoredBag,
                                  [](const DragonBag& sent, const OfferList& offers) {
                                    StoreRefresh(sent, offers, true);
                                    Events.Raise(EVENT_DRAGON_MAIN_WATCH_AD);
                                  });
const OnSuccess buyDragon(BuyDragon, [](const Ptr<DragonDetail>& dragon, int32_t index) {
  ChangeBag([&](DragonGenieData& bag) {
    // A refresh may have overtaken this reply, and put another offer in that place.
    auto offer = Utils::TryGetValue(bag.CatchList, index);
    if (offer && offer->ConfigId == dragon->ConfigId) offer->IsSold = true;
    bag.Add(dragon);
  });
});
const OnSuccess setWishDragon(SetWishDragon, [](int32_t, int32_t configId) {
  ChangeBag([&](DragonGenieData& bag) { bag.WishDragon = configId; });
});
const OnSuccess buyBagSize(BuyBagSize, [](const Ptr<DragonBagSize>& size) {
  ChangeBag([&](DragonGenieData& bag) { bag.BagSize = size; });
});

const OnSuccess setupBattleDragon(SetupBattleDragon, [](Identity deployedId, int64_t id) {
  bool isFirst = false;
  ChangeBag([&](DragonGenieData& bag) {
    isFirst = bag.InBattleDragonId <= 0 && deployedId > 0;
    Deploy(bag, deployedId, id);
    if (auto dragon = bag.Deployed()) EditPlayer().BattleDragonConfigId = dragon->ConfigId;
  });
  AnnounceChange(&DragonGenieData::InBattleDragonId);
  if (isFirst) Events.Raise(EVENT_FIRST_DRAGON_DEPLOYED);
});
const OnSuccess setupCooperateDragon(SetupCooperateDragon,
                                     [](Identity partnerId, int64_t id, int64_t) {
                                       ChangeBag([&](DragonGenieData& bag) {
                                         if (auto dragon = bag.Find(id))
                                           dragon->CooperateId = partnerId;
                                       });
                                       AnnounceChange(&DragonDetail::CooperateId);
                                     });
const OnSuccess lockDragon(LockDragon, [](bool, int64_t id) { StoreLock(id, true); });
const OnSuccess unlockDragon(UnlockDragon, [](bool, int64_t id) { StoreLock(id, false); });

const OnSuccess upgradeDragon(UpgradeDragon, [](const Ptr<DragonDetail>& dragon, int64_t) {
  ChangeBag([&](DragonGenieData& bag) { bag.Replace(dragon); });
});
const OnSuccess resetDragonLevel(ResetDragonLevel, [](const Ptr<DragonDetail>& dragon, int64_t id) {
  ChangeBag([&](DragonGenieData& bag) {
    if (!bag.Find(id)) return;
    bag.Replace(dragon);
    Events.Raise(EVENT_DRAGON_UPGRADE_RESET, dragon);
  });
});
const OnSuccess devourDragon(DevourDragon, [](const Ptr<DragonDetail>& dragon, int64_t,
                                              const List<std::string>& twinIds) {
  bool wasPartner = false;
  ChangeBag([&](DragonGenieData& bag) {
    bag.Replace(dragon);
    for (auto& id : twinIds)
      if (auto twin = FirstWith(&DragonDetail::Id, id, bag.Dragons))
        wasPartner |= bag.Remove(twin->Number());
  });
  Events.Raise(EVENT_DRAGON_UPGRADE_RESET, dragon);
  if (wasPartner) AnnounceChange(&DragonDetail::CooperateId);
});

// A server may answer a sale by false although the dragon is gone, so the bag tells what happened.
void CheckSale(int64_t id) {
  GetDragonData([id](const Ptr<DragonGenieData>& bag) {
    AnnounceChange(&DragonGenieData::Dragons);
    if (bag && bag->Find(id)) NetHooks::ShowRefusal(Localize("Common/failed"));
  });
}
const OnSuccess sellDragon(SellDragon, [](bool isSold, int64_t id) {
  if (!isSold) return CheckSale(id);
  bool wasPartner = false;
  ChangeBag([&](DragonGenieData& bag) { wasPartner = bag.Remove(id); });
  if (wasPartner) AnnounceChange(&DragonDetail::CooperateId);
});

// Returns the player's dragon soul, which a server need not have sent yet.
DragonSoulData& StoredSoul() {
  auto& soul = EditPlayer().DragonSoulData;
  if (!soul) soul = New<DragonSoulData>();
  return *soul;
}

void WearPendingSoul() {
  if (auto& soul = EditPlayer().DragonSoulData) soul->WearPendingPart();
}

void StoreSoul(const Ptr<DragonSoulData>& soul) { EditPlayer().DragonSoulData = soul; }
void StorePendingSoul(const Ptr<DragonSoulItemData>& part) { StoredSoul().Temp = part; }

void DropPendingSoul(int64_t recycled) {
  if (auto& soul = EditPlayer().DragonSoulData) soul->Temp = nullptr;
  Events.Raise(EVENT_DRAGON_SOUL_SELL, recycled);
}

const OnSuccess getDragonSoul(GetDragonSoul, StoreSoul);
const OnSuccess buildDragonSoul(BuildDragonSoul, StorePendingSoul);
const OnSuccess forgetDragonSoul(ForgetDragonSoul, DropPendingSoul);
const OnSuccess setupDragonSoul(SetupDragonSoul, [](const Ptr<DragonSoulResult>& result) {
  WearPendingSoul();
  if (result->IsReplace) Events.Raise(EVENT_DRAGON_SOUL_SELL, result->Recycle);
});
const OnSuccess replaceDragonSoul(ReplaceDragonSoul, WearPendingSoul);
// A reply without data reads as 0, to which an arousal never falls.
const OnSuccess arousalDragonSoul(ArousalDragonSoul, [](int32_t arousal, int32_t) {
  if (arousal > 0) StoredSoul().Arousal = arousal;
});

}  // namespace
}  // namespace Commands
