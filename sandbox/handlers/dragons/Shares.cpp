/*
 * Adds the dragons' bonuses to the hero's attributes, and furnishes the veteran and the rivals
 * with dragons. AddGrownDragon and AddDeployedDragon fill the bag, and the battle id and
 * CooperateId set along the way are what dragonsPower later goes by. Bonds count even when no
 * dragon is deployed.
 */
#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// What dragons add to the hero, and which ones the veteran and the rivals have.
namespace Sandbox {
namespace {

// The order matters: rivalsDragons computes a kind from kPip and draws from ranges of these
// numbers, so they must stay consecutive and match the config ids.
enum DragonKind {
  kPip = 10001,
  kPuddle,
  kKettle,
  kMossback,
  kNimbus,
  kMarina,
  kVelvet,
  kRime,
  kBlossom,
  kPyre,
  kVesper,
  kAurora
};

void AddThreeBonuses(AttributeInfo& hero, const DragonDetail& dragon, float share) {
  hero.AttackBonus += share * dragon.AttackBonus;
  hero.HpBonus += share * dragon.HpBonus;
  hero.DefenseBonus += share * dragon.DefenseBonus;
}

PowerShare dragonsPower([](Player& player, AttributeInfo& hero) {
  auto& bag = player.data.DragonData;
  if (!bag) return;
  for (auto& bond : bag->DragonBonds) {
    // One dragon that isn't ready is enough to leave out the whole bond.
    if (!std::ranges::all_of(bond->DragonReady, [](bool isReady) { return isReady; })) continue;
    for (size_t i = 0; i < bond->BonusType.size(); ++i)
      AddBonus(hero, BonusTypeEnum(bond->BonusType[i]), bond->BonusValue[i]);
  }
  auto dragon = bag->Deployed();
  if (!dragon) return;
  AddThreeBonuses(hero, *dragon, 1);
  // Only the deployed dragon brings its extra entries. The partner adds a share of the three basic
  // bonuses, and nothing if its quality has no share.
  for (auto& entry : dragon->OtherBonus)
    AddBonus(hero, Lookup<DragonAttributeEntryConfig>(entry->Id)->BonusType, entry->Value);
  if (auto partner = bag->Find(dragon->CooperateId))
    AddThreeBonuses(hero, *partner, Dragons::PartnerShare(partner->Quality()).value_or(0));
});

Ptr<DragonDetail> AddGrownDragon(Player& player, int32_t kind, int32_t level = 1,
                                 int32_t stars = 0) {
  auto dragon = MakeDragon(kind);
  SetDragonLevel(*dragon, level);
  AddDragonStars(*dragon, stars);
  PutIntoBag(player, dragon);
  return dragon;
}

// Sets the same two battle fields as the SetupBattleDragon command, so that they agree from the
// start.
Ptr<DragonDetail> AddDeployedDragon(Player& player, int32_t kind, int32_t level, int32_t stars) {
  auto dragon = AddGrownDragon(player, kind, level, stars);
  DragonBagOf(player).InBattleDragonId = dragon->Number();
  player.data.BattleDragonConfigId = kind;
  return dragon;
}

// Two bonds are complete, and the Kettle among the first offers completes a third.
Veteran veteransDragons([](Player& player) {
  auto rime = AddDeployedDragon(player, kRime, 45, 3);
  rime->CooperateId = AddGrownDragon(player, kBlossom, 24, 2)->Number();
  AddGrownDragon(player, kRime);
  AddGrownDragon(player, kPyre, 19, 9);
  AddGrownDragon(player, kPyre, 1, 4);
  AddGrownDragon(player, kPyre)->IsLock = true;
  AddGrownDragon(player, kPyre, 4);
  AddGrownDragon(player, kPyre);
  AddGrownDragon(player, kVelvet, 6, 1);
  for (int32_t kind : {kMarina, kNimbus, kMossback, kPuddle, kPip}) AddGrownDragon(player, kind);
  // The calls above add 14 dragons, so a bag of 16 has room for two more.
  SetBagSize(DragonBagOf(player), 16);
});

// Rivals of a higher level have the later kinds, which are the better ones.
RivalShare rivalsDragons([](Player& rival) {
  int32_t level = rival.data.GameData->Level;

  if (!HasLevelFor(rival, Feature::Dragons)) return;
  // At level 60 the base is 10001 + 5 = 10006, and the dragon has level 30 and 6 stars. From level
  // 84 the base stays at kRime, which leaves the later kinds to the random step.
  int32_t kind = std::min<int32_t>(kPip + level / 12, kRime) + Random::Range(0, 5);
  auto dragon = AddDeployedDragon(rival, kind, level / 2, level / 10);
  if (!HasLevelFor(rival, Feature::DragonPartners)) return;
  int32_t partner = Random::Range(int32_t(kPip), kind);
  dragon->CooperateId = AddGrownDragon(rival, partner, level / 4, level / 30)->Number();
});

}  // namespace
}  // namespace Sandbox
