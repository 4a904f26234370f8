/*
 * Raises the magic circle through levels and stars and lets the player buy and wear its stones.
 * Each change of star or level goes through GrowCircle, which rewrites the costs, resistances and
 * attributes kept in the record. The power share reads those stored values, so commands that
 * change them call UpdatePower afterwards. The record exists from the first arrival, but it gives
 * no power until the feature is unlocked.
 */
#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

// The choice at index zero brings no resistance of its own, hence one less than the choices.
constexpr int32_t kResistanceCount = MagicCircle::kChoices - 1;

Ptr<LevelBaseAttribute> CircleAttributesAt(const MagicCircleLevelConfig& star, int32_t level) {
  return New<LevelBaseAttribute>(star.BaseHp + star.HpDiff * level,
                                 star.BaseAttack + star.AttackDiff * level,
                                 star.BaseDefense + star.DefenseDiff * level);
}

// Sets the star and the level with all that follows from them.
void GrowCircle(MagicCircle& circle, int32_t star, int32_t level) {
  // Star and level are set before StarRow is asked for the row, which has to be that of the new
  // star.
  circle.CircleStar = star;
  circle.CircleLevel = level;
  auto row = circle.StarRow();
  circle.UpgradePropsId = row->UpgradePropsId;
  circle.UpgradeAllCount = row->UpgradePropsCount;
  circle.BreakthroughPropsId = row->BreakthroughPropsId;
  circle.BreakthroughLevel = row->BreakthroughLevel;
  circle.BreakthroughNeedCount = row->BreakthroughPropsCount;
  // When a breakthrough is due the progress shows as full; otherwise the new level starts at zero,
  // dropping what was spent on the last one.
  circle.UpgradeUseCount = circle.IsBreakthroughDue() ? circle.UpgradeAllCount : 0;
  circle.SpecifyAnt = row->SpecifyAnt;
  circle.BaseAnt = row->BaseAnt;
  circle.CurrentAttribute = CircleAttributesAt(*row, level);
  // The preview shows what comes next: at the very end the same values, before a breakthrough the
  // next star at the same level, and otherwise the next level of this star.
  if (circle.IsAtLastLevel())
    circle.NextAttribute = circle.CurrentAttribute;
  else if (circle.IsBreakthroughDue())
    circle.NextAttribute = CircleAttributesAt(*circle.StarRow(1), level);
  else
    circle.NextAttribute = CircleAttributesAt(*row, level + 1);
}

// Creates the record at star 1, level 1 on first use, so callers never meet a null one.
MagicCircle& CircleOf(Player& player) {
  auto& circle = player.data.MagicCircle;
  if (!circle) {
    circle = New<MagicCircle>();
    circle->UnlockCircleIds = kEmpty;
    GrowCircle(*circle, 1, 1);
  }
  return *circle;
}

// A rival has a record only from the level at which circles open.
bool AreCirclesOpen(Player& player) {
  return IsRivalId(player.data.RoleId) || HasUnlocked(player, Feature::Circles);
}

MagicCircle& RequireCircles(Player& player) {
  if (!AreCirclesOpen(player)) throw Refusal("Magic circles aren't unlocked yet");
  return CircleOf(player);
}

Arrival startCircles(CircleOf);
// Unlocking changes nothing in the record, but the power share starts to count it, so the power
// must be worked out anew.
Unlocked openCircles(Feature::Circles, UpdatePower);

PowerShare circlesPower([](Player& player, AttributeInfo& hero) {
  auto& circle = player.data.MagicCircle;
  if (!circle || !circle->CurrentAttribute || !AreCirclesOpen(player)) return;
  hero.Hp += circle->CurrentAttribute->BaseHp;
  hero.Attack += circle->CurrentAttribute->BaseAttack;
  hero.Defense += circle->CurrentAttribute->BaseDefense;
  // Every resistance gets the base value. The worn stone then adds SpecifyAnt to one of them,
  // which ends up with the sum of both.
  for (int32_t index = 0; index < kResistanceCount; ++index)
    AddAttribute(hero, AttributeOfResistance(index), circle->BaseAnt);
  if (circle->WornIndex() == 0) return;
  auto worn = Lookup<MagicCircleConfig>(circle->BattleCircleId);
  AddAttribute(hero, AttributeOfResistance(worn->TertiaryIndex), circle->SpecifyAnt);
});

Veteran veteransCircles([](Player& player) {
  MagicCircle& circle = CircleOf(player);
  GrowCircle(circle, 3, 28);
  // Set after GrowCircle, which would put it back to zero.
  circle.UpgradeUseCount = 12;
  circle.UnlockCircleIds = {10001, 10002};
  circle.BattleCircleId = 10001;
});

RivalShare rivalsCircles([](Player& rival) {
  int32_t practice = LevelsPastUnlock(rival, Feature::Circles);
  if (practice < 0) return;
  // One level for every two levels past the unlock: a practice of 10 gives level 6.
  int32_t level = 1 + practice / 2;
  MagicCircle& circle = CircleOf(rival);
  // Climbs as a player would, passing to the next star at the level where the present one ends.
  // GrowCircle renews BreakthroughLevel on each round. If there is no further star, the minimum
  // below holds the level at the last star's end.
  while (level > circle.BreakthroughLevel && circle.StarRow(1))
    GrowCircle(circle, circle.CircleStar + 1, circle.BreakthroughLevel);
  GrowCircle(circle, circle.CircleStar, std::min(level, circle.BreakthroughLevel));
  // The added 1 passes over index zero, so a rival wears a stone with a resistance.
  circle.BattleCircleId = MagicCircle::kIdOfIndexZero + 1 + Random::Range(0, kResistanceCount);
  circle.UnlockCircleIds = {circle.BattleCircleId};
});

Command buyCircle("UnlockMagicCircle", [](Player& player, int32_t id) {
  MagicCircle& circle = RequireCircles(player);
  auto row = Lookup<MagicCircleConfig>(id);
  if (!row) throw Refusal("There is no such magic stone");
  // Owns takes an index, not an id, hence the subtraction.
  if (circle.Owns(id - MagicCircle::kIdOfIndexZero)) throw Refusal("You have this magic stone");
  Pay(player, {{Props::Gems, row->CostDiamond}});
  circle.UnlockCircleIds.push_back(id);
  return circle;
});

Command wearCircle("SetupMagicCircle", [](Player& player, int32_t id) {
  MagicCircle& circle = RequireCircles(player);
  // Index zero means no special stone and is stored as 0, which needs no purchase.
  if (id == MagicCircle::kIdOfIndexZero) id = 0;
  if (id != 0 && std::ranges::count(circle.UnlockCircleIds, id) == 0)
    throw Refusal("You don't have this magic stone");
  circle.BattleCircleId = id;
  UpdatePower(player);
  return circle;
});

Command upgradeCircle("UpgradeMagicCircle", [](Player& player) {
  MagicCircle& circle = RequireCircles(player);
  if (circle.IsBreakthroughDue()) throw Refusal("This star has no higher level");
  int64_t owned = player.data.GameData->Asserts.Get(circle.UpgradePropsId);
  // Spends what the player has, up to what the level still lacks. With 50 needed and 12 used,
  // owning 30 spends 30 and owning 100 spends 38. The lower bound of 1 makes Pay ask for one item
  // even when the player owns none, so an empty purse isn't taken as a payment of zero.
  int64_t spent = std::clamp<int64_t>(owned, 1, circle.UpgradeAllCount - circle.UpgradeUseCount);
  Pay(player, {{circle.UpgradePropsId, spent}});
  circle.UpgradeUseCount += int32_t(spent);
  // A part payment only moves the progress. Power and the task count change when the level is
  // complete.
  if (circle.UpgradeUseCount < circle.UpgradeAllCount) return circle;
  GrowCircle(circle, circle.CircleStar, circle.CircleLevel + 1);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::CircleUpgradeTime);
  return circle;
});

Command breakCircleThrough("BreakthroughMagicCircle", [](Player& player) {
  MagicCircle& circle = RequireCircles(player);
  // At the last level there is no next star to pass to, even if the star is complete.
  if (!circle.IsBreakthroughDue() || circle.IsAtLastLevel())
    throw Refusal("No breakthrough is due");
  Pay(player, {{circle.BreakthroughPropsId, circle.BreakthroughNeedCount}});
  // The level stays as it is; only the star rises, and with it the row that sets costs and
  // attributes.
  GrowCircle(circle, circle.CircleStar + 1, circle.CircleLevel);
  UpdatePower(player);
  return circle;
});

}  // namespace
}  // namespace Sandbox
