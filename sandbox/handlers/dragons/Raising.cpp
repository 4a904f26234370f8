/*
 * Serves the commands that raise, pair, lock, sell and merge the dragons in a player's bag. A
 * command that names a dragon finds it through OwnedDragon, and checks its own conditions before
 * it pays, grants or changes anything. Selling and devouring both end in LetDragonsGo, which
 * empties the places and hands out the honey. Whatever changes the hero's strength is followed by
 * UpdatePower, after the last change that it has to count.
 */
#include <algorithm>

#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/valley/ValleyRun.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Unlocks.h"

// What a player does with the dragons in the bag.
namespace Sandbox {
namespace {

// Throws for an id that isn't in the bag, so callers use the result without a null check.
Ptr<DragonDetail> OwnedDragon(Player& player, int64_t id) {
  auto dragon = DragonBagOf(player).Find(id);
  if (!dragon) throw Refusal("No such dragon");
  return dragon;
}

// Every dragon that is sold or devoured leaves through here.
void LetDragonsGo(Player& player, const std::vector<Ptr<DragonDetail>>& dragons, int64_t honey) {
  // The recall comes first, while the number still belongs to a dragon in the bag.
  for (auto& dragon : dragons) {
    RecallFromValley(player, dragon->Number());
    DragonBagOf(player).Remove(dragon->Number());
  }
  UpdatePower(player);
  // Without honey there is neither a grant nor a "DragonSell" push, but the dragons are gone and
  // the power is up to date.
  if (honey == 0) return;
  Items proceeds{{Props::DragonHoney, honey}};
  Grant(player, proceeds);
  player.Push("DragonSell", proceeds);
}

Command buyBagSize("BuyBagSize", [](Player& player) {
  auto& bag = DragonBagOf(player);
  // This is a copy, so the price and the new size come from the same step even though SetBagSize
  // changes the bag. At size 16 the player pays the cost listed for 16 and gets 17.
  DragonBagSize now = *bag.BagSize;
  if (now.BuyBagSlotCost < 1) throw Refusal("The dragon bag can't grow further");
  Pay(player, {{now.BuyBagSlotPropsId, now.BuyBagSlotCost}});
  SetBagSize(bag, now.Size + 1);
  return bag.BagSize;
});

Command setupBattleDragon("SetupBattleDragon", [](Player& player, int64_t id) {
  // The battle dragon is recorded twice, by config id and by its own id, and the two must change
  // together. An unknown id throws before either is written.
  player.data.BattleDragonConfigId = OwnedDragon(player, id)->ConfigId;
  DragonBagOf(player).InBattleDragonId = id;
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::IsDragonOn);
  return id;
});

Command setupCooperateDragon("SetupCooperateDragon",
                             [](Player& player, int64_t id, int64_t partnerId) {
                               RequireLevelFor(player, Feature::DragonPartners);
                               auto dragon = OwnedDragon(player, id);
                               // Both ids must be in the bag, and two ids that lead to the same
                               // object are refused. The link goes one way: the partner's own
                               // CooperateId stays as it was.
                               if (OwnedDragon(player, partnerId) == dragon)
                                 throw Refusal("A dragon can't be its own partner");
                               dragon->CooperateId = partnerId;
                               UpdatePower(player);
                               return partnerId;
                             });

Command lockDragon("LockDragon", [](Player& player, int64_t id) {
  OwnedDragon(player, id)->IsLock = true;
  return true;
});

Command unlockDragon("UnlockDragon", [](Player& player, int64_t id) {
  OwnedDragon(player, id)->IsLock = false;
  return true;
});

Command upgradeDragon("UpgradeDragon", [](Player& player, int64_t id) {
  auto dragon = OwnedDragon(player, id);
  if (dragon->Level >= dragon->GetConfig()->MaxLevel) throw Refusal("This is its highest level");
  // The price belongs to the present level, so it is read and paid before the level rises.
  Pay(player, {{dragon->UpgradePropsId, dragon->UpgradePropsCount}});
  SetDragonLevel(*dragon, dragon->Level + 1);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::GenieUpgradeTimes);
  return dragon;
});

Command resetDragonLevel("ResetDragonLevel", [](Player& player, int64_t id) {
  auto dragon = OwnedDragon(player, id);
  if (dragon->IsLock) throw Refusal("This dragon is locked");
  if (dragon->Level <= 1) throw Refusal("This is its first level");
  Pay(player, {{Props::Gems, dragon->Rules()->RefreshDiamondCount}});
  // The honey to give back is read before the level drops to 1.
  Grant(player, {{Props::DragonHoney, dragon->ResetTotalCount}});
  SetDragonLevel(*dragon, 1);
  UpdatePower(player);
  return dragon;
});

Command sellDragon("SellDragon", [](Player& player, int64_t id) {
  auto dragon = OwnedDragon(player, id);
  if (dragon->IsLock) throw Refusal("This dragon is locked");
  if (id == DragonBagOf(player).InBattleDragonId) throw Refusal("This dragon is in battle");
  LetDragonsGo(player, {dragon}, dragon->SellTotalCount);
  return true;
});

// Where any twin will do, it brings its own stars along, up to the end of the range. The honey
// that the twins were fed comes back.
Command devourDragon("DevourDragon", [](Player& player, int64_t id, List<std::string> twinIds) {
  auto dragon = OwnedDragon(player, id);
  auto next = dragon->NextStar();
  if (!next) throw Refusal("This is its highest star");
  auto twins = DragonBagOf(player).TwinsToDevour(*dragon);
  std::erase_if(twins, [&](auto& twin) { return std::ranges::count(twinIds, twin->Id) == 0; });
  // A twin id that isn't eligible, or is listed twice, makes the two sizes differ: {"7", "7"}
  // keeps one twin against two ids. The number must also match the next star's RequestCount
  // exactly.
  if (twins.size() != twinIds.size() || int32_t(twins.size()) != next->RequestCount)
    throw Refusal("These dragons can't be devoured");

  // A request of -1 means that any twin will do. A twin with 2 stars is then worth 3, but a dragon
  // at star 4 in a range that ends at 6 gains only 2.
  int32_t stars = next->GetRequestStar(dragon->Star) == -1 ? twins[0]->Star + 1 : 1;
  AddDragonStars(*dragon, std::min(stars, next->End - dragon->Star));
  int64_t honey = 0;
  for (auto& twin : twins) honey += twin->ResetTotalCount;
  LetDragonsGo(player, twins, honey);
  CountProgress(player, TaskTypeEnum::GenieDevourTimes);
  return dragon;
});

}  // namespace
}  // namespace Sandbox
