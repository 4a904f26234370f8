/*
 * Answers the client's requests about the bay, where sailors haul goods from the player's own
 * nodes and from those of others. A command builds a Harbour, whose constructor first plays
 * everything that has come due, so the checks that follow see the present state. Commands that
 * send or recall sailors then call Dispatch, and afterwards Publish, which informs the other
 * players and sets the timer for what happens next. Rewards pile up in the bay until the player
 * collects them.
 */
#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/bay/Harbour.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Sailors.h"

namespace Sandbox {
namespace {

constexpr int32_t kVideoRefreshesPerDay = 3;
constexpr size_t kNearbyCount = 4;

// A refilled node gets a new id, so a request made for the former goods ends in the refusal
// instead of touching their successor. A finished node keeps its id until the refill and is
// therefore tested separately.
BaySlot& RequireSlot(Harbour& harbour, Player& owner, const std::string& nodeId) {
  for (auto& slot : harbour.BayOf(owner.id).Slots)
    if (slot->Node->Id == nodeId && !slot->Node->IsFinish) return *slot;
  throw Refusal("These goods are gone");
}

// Replaces the nodes that nobody pulls. `pay` may refuse.
Ptr<ResCollectionData> RefreshNodes(Player& player, const std::function<void(BayState&)>& pay) {
  Harbour harbour(player.server);
  BayState& bay = harbour.BayOf(player.id);
  auto isFree = [](const Ptr<BaySlot>& slot) { return slot->Node->Direction == 0; };
  if (std::ranges::none_of(bay.Slots, isFree)) throw Refusal("All goods are being hauled");
  // Comes after the check that something can be replaced and before the first refill, so a refusal
  // leaves the nodes as they were and a useless refresh costs nothing.
  pay(bay);
  for (auto& slot : bay.Slots)
    if (isFree(slot)) harbour.Refill(bay, slot->Node->Index);
  return harbour.DescribeOwn(player);
}

bool Lists(const List<std::string>& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

// Up to 4 former neighbours, 3 new ones and 5 enemies can be barred while the last place is
// filled, so kRivalCount must exceed 12 for the loop to be sure to end.
void DrawNeighbours(BayState& bay) {
  auto former = std::exchange(bay.Nearby, kEmpty);
  while (bay.Nearby.size() < kNearbyCount) {
    std::string id = RivalId(bay.Draw(kRivalCount));
    if (!Lists(former, id) && !Lists(bay.Nearby, id) && !Lists(bay.Enemies, id))
      bay.Nearby.push_back(id);
  }
}

ResourceSnatchList OfferBays(Player& player, bool anew) {
  Harbour harbour(player.server);
  BayState& bay = harbour.BayOf(player.id);
  // The neighbours are stored in the bay, so asking again shows the same ones until a refresh is
  // requested.
  if (anew || bay.Nearby.empty()) DrawNeighbours(bay);
  auto describe = [&](const std::string& id) {
    return harbour.DescribeForVisitor(FindCharacter(player.server, id));
  };
  ResourceSnatchList offer{kEmpty, kEmpty};
  // A neighbour may have become an enemy since it was drawn. It is then listed among the enemies
  // alone, and fewer than four neighbours are offered.
  for (auto& id : bay.Nearby)
    if (!Lists(bay.Enemies, id)) offer.NearByRes.push_back(describe(id));
  for (auto& id : bay.Enemies) offer.EnemyRes.push_back(describe(id));
  harbour.Publish();
  return offer;
}

Command getPlayerResCollection("GetPlayerResCollection", [](Player& player, std::string ownerId) {
  Harbour harbour(player.server);
  auto bay = ownerId == player.id
                 ? harbour.DescribeOwn(player)
                 : harbour.DescribeForVisitor(FindCharacter(player.server, ownerId));
  // Describing a bay can create or restock it, so publishing comes afterwards, to schedule
  // whatever that started.
  harbour.Publish();
  return bay;
});

Command collectResource("CollectResource", [](Player& player, std::string ownerId,
                                              std::string nodeId, int32_t sailors) {
  Harbour harbour(player.server);
  BaySlot& slot = RequireSlot(harbour, FindCharacter(player.server, ownerId), nodeId);
  auto range = BayRules::RangeOfDispatch(*harbour.DescribeOwn(player), *slot.Node, player.id);
  // Zero is refused because Dispatch would take it as a recall.
  if (sailors < 1 || sailors > range.maxFree) throw Refusal("You can't send that many sailors");
  harbour.Dispatch(player, slot, sailors);
  harbour.Publish();
  return slot.Node;
});

Command recallStaff("RecallStaff", [](Player& player, std::string ownerId, std::string nodeId) {
  Harbour harbour(player.server);
  BaySlot& slot = RequireSlot(harbour, FindCharacter(player.server, ownerId), nodeId);
  if (!BayRules::IsEngaged(*slot.Node, player.id)) throw Refusal("You have no sailors there");
  // Zero sailors clear the player's side of the node, and the pull restarts with whoever is left
  // on the other.
  harbour.Dispatch(player, slot, 0);
  harbour.Publish();
  return slot.Node;
});

Command getCollectRewards("GetCollectRewards", [](Player& player) {
  // The gains are taken out of the bay as they are read, so a second request finds none and grants
  // nothing.
  auto gains = std::exchange(Harbour(player.server).BayOf(player.id).Gains, kEmpty);
  Items items;
  for (auto& gain : gains) items.push_back({gain->ResAssertId, gain->ResCount});
  Grant(player, items);
  return gains;
});

Command gemRefreshCollections("GemRefreshCollections", [](Player& player) {
  return RefreshNodes(player,
                      [&](BayState&) { Pay(player, {{Props::Gems, BayRules::GemsForRefresh()}}); });
});

Command adRefreshCollections("AdRefreshCollections", [](Player& player) {
  return RefreshNodes(player, [](BayState& bay) {
    // RefreshNodes has called BayOf by now, which sets the counter back to zero on a new day.
    UseQuota(bay.VideoRefreshes, kVideoRefreshesPerDay, "No free refresh is left today");
  });
});

Command getResourceSnatchList("GetResourceSnatchList",
                              [](Player& player) { return OfferBays(player, false); });
Command refreshResourceSnatchList("RefreshResourceSnatchList",
                                  [](Player& player) { return OfferBays(player, true); });

Command buyStaff("BuyStaff", [](Player& player) {
  // The price depends on the size of the crew, so it is read before the new sailor is counted.
  auto own = Harbour(player.server).DescribeOwn(player);
  if (!BayRules::HasRoomForSailor(*own)) throw Refusal("Your crew is full");
  Pay(player, {{own->StaffBuyCost->PropsId, own->StaffBuyCost->Count}});
  ++SailorsOf(player);
  CountProgress(player, TaskTypeEnum::StaffCount);
  return SailorsOf(player);
});

// What the sailors finished while the player was away counts before the state is sent.
Arrival catchUp([](Player& player) { Harbour caughtUp(player.server); });

// The veteran's bay was raided in the last days, and two of its nodes are being hauled.
Veteran veteranBay([](Player& player) {
  constexpr int64_t kTwoDays = 48 * 3'600'000;
  SailorsOf(player) = 8;
  // The Harbour built on the next line replays the raids from this moment on. At 3 to 6 hours
  // apart, that makes between 9 and 17 attempts.
  Harbour(player.server).BayOf(player.id).RaidAt = Time::UnixMilliseconds() - kTwoDays;
  Harbour harbour(player.server);
  BayState& bay = harbour.BayOf(player.id);
  // Clears away what the raids left behind, so that the sailors below are sent to fresh nodes.
  for (int32_t index = 0; index < BayRules::kSlotCount; ++index) harbour.Refill(bay, index);
  harbour.Dispatch(player, *bay.Slots[1], 1);
  harbour.Dispatch(player, *bay.Slots[4], 2);
  // Relies on the replayed raids having left at least one enemy. The rival's one sailor pulls
  // against the owner's two.
  harbour.Dispatch(FindCharacter(player.server, bay.Enemies[0]), *bay.Slots[4], 1);
  bay.Fatigue = 4;
});

}  // namespace
}  // namespace Sandbox
