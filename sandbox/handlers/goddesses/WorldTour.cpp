/*
 * Sends the player on world tours and sells the energy for them. One command sails up to ten tours
 * to a single drawn island, and DrawFinds adds what each tour brings to a shared map. The map is
 * then split into favour for goddesses and items for the player, while the reply lists both.
 */
#include <map>

#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/goddesses/Favour.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

constexpr int32_t kMostToursAtOnce = 10;

Ptr<GoddessTravelConfig> DrawIsland() {
  auto& islands = ConfigManager::Instance().GetList<GoddessTravelConfig>();
  return DrawByChance(islands, [](auto& island) { return island->TargetPro; });
}

// A tour meets one of the island's goddesses who have joined the player, or else it may find each
// of its items.
void DrawFinds(Player& player, const GoddessTravelConfig& island,
               std::map<int32_t, int64_t>& finds) {
  std::vector<int32_t> friends;
  for (int32_t id : island.GiftGoddess)
    if (player.data.FairyData->DetailOf(id)->IsUnlock) friends.push_back(id);
  if (!friends.empty() && Random::Value() < island.GiftGoddessPro) {
    // The map holds goddess ids and item ids side by side, and sail tells them apart by
    // kLastGoddessId. Meeting a goddess ends the tour, so it brings no items.
    finds[DrawAny(friends)] += island.GiftGoddessExp;
    return;
  }
  // Luck scales each item's chance: a talent of 0.2 turns a chance of 0.5 into 0.6. The items are
  // drawn independently, so a tour may find several or none.
  float luck = 1 + TalentOfGoddesses(player, GoddessTalent::TourLuck);
  for (size_t i = 0; i < island.GiftItem.size(); ++i)
    if (Random::Value() < island.GiftItemPro[i] * luck)
      finds[island.GiftItem[i]] += island.GiftItemCount[i];
}

Command sail("FairyTravel", [](Player& player, int32_t count) {
  RequireGoddessFeature(player, Feature::WorldTour);
  FairyData& goddesses = GoddessesOf(player);
  if (count < 1 || count > kMostToursAtOnce) throw Refusal("Invalid count");
  if (count > goddesses.TravelCount) throw Refusal("Not enough tours left");
  goddesses.TravelCount -= count;

  // Starting over from an older save brings no better luck.
  int32_t toursBefore = ProgressOf(player, TaskTypeEnum::SailTimes);
  // The seed has to be set before the island and the finds are drawn. It contains the number of
  // tours sailed so far, which CountProgress raises below, so the next command draws differently.
  SeededChance chance(fmt::format("tour {} of {}", toursBefore, player.data.Name));
  auto island = DrawIsland();
  std::map<int32_t, int64_t> finds;
  for (int32_t tour = 0; tour < count; ++tour) DrawFinds(player, *island, finds);
  FairyTravelResult result{island->Id, kEmpty};
  Items items;
  for (auto [id, found] : finds) {
    result.Assets.push_back(New<AssertUpdate>(id, found));
    if (id <= Goddesses::kLastGoddessId)
      AddFavour(player, *goddesses.Fairies[id], found);
    else
      items.push_back({id, found});
  }
  if (!items.empty()) Grant(player, items);
  CountProgress(player, TaskTypeEnum::SailTimes, count);
  result.AddRemainTime = GoddessesOf(player).AddRemainTime;
  return result;
});

Command addEnergy("AddFairyTravelCount", [](Player& player, int32_t count) {
  RequireGoddessFeature(player, Feature::WorldTour);
  FairyData& goddesses = GoddessesOf(player);
  // With the energy full the difference is 0, so even a count of 1 is refused before anything is
  // paid.
  if (count < 1 || count > goddesses.MaxTravel - goddesses.TravelCount)
    throw Refusal("You can't save up that many tours");
  Pay(player, {{Props::SeaBreeze, count}});
  return goddesses.TravelCount += count;
});

}  // namespace
}  // namespace Sandbox
