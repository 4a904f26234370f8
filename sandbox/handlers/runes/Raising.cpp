/*
 * Changes what runes a player has and how strong they are. The commands that unlock, raise or
 * reset a rune check the request, take the price, then let SetRune write the new star and level
 * with all that depends on them. Wearing fills one slot per rune type, and a suit rises when all
 * its runes have enough stars.
 */
#include <algorithm>

#include "foundation/config/Props.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Hero.h"

// Unlocking, raising, wearing and resetting runes, and their suits.
namespace Sandbox {
namespace {

// Raising and resetting share this sum, so a reset from level 5 returns the cost of all steps from
// 1 to 5.
Items ItemsForLevels(int32_t from, int32_t to) {
  auto cost = Symbol::CostOfLevels(from, to);
  return {{Props::Gold, cost.gold}, {Props::RuneDust, cost.dust}};
}

Command unlockSymbol("UnlockSymbol", [](Player& player, int32_t id) {
  auto& row = Lookup<SymbolConfig>(id);
  if (!row) throw Refusal("There is no such rune");
  if (RunesOf(player).IsSymbolUnlocked(id)) throw Refusal("This rune is unlocked already");
  Pay(player, {{row->FragmentId, Symbol::FragmentsForNextStar(0)}});
  return SetRune(player, id, 1, 1);
});

Command upgradeSymbol("UpgradeSymbol", [](Player& player, int32_t id, int32_t count) {
  if (count < 1 || count > 10) throw Refusal("Raise it by one to ten levels");
  auto rune = RequireRune(player, id);
  int32_t level = rune->Level + count;
  // A request beyond the cap is refused whole, not cut short: at level 18 with a cap of 20, five
  // levels raise nothing.
  if (level > rune->MaxLevel) throw Refusal("This rune is at the level cap of its star");
  Pay(player, ItemsForLevels(rune->Level, level));
  SetRune(player, id, rune->Star, level);
  UpdatePower(player);
  return rune;
});

Command breakThroughSymbol("BreakThroughSymbol", [](Player& player, int32_t id) {
  auto rune = RequireRune(player, id);
  if (rune->Star >= Symbol::SymbolData::GetMaxStar()) throw Refusal("This rune has all its stars");
  Pay(player, {{rune->FragmentId, Symbol::FragmentsForNextStar(rune->Star)}});
  // The level stays as it is; the new star changes the level cap and the battle effects.
  return SetRune(player, id, rune->Star + 1, rune->Level);
});

Command setupSymbol("SetupSymbol", [](Player& player, int32_t id) {
  RequireRune(player, id);
  // The slot comes from the rune's type, so a rune replaces the worn one of its own type and no
  // other.
  RunesOf(player).InBattleSymbolIds[Lookup<SymbolConfig>(id)->Type] = id;
  UpdatePower(player);
  return true;
});

Command resetSymbol("ResetSymbol", [](Player& player, int32_t id) {
  auto rune = RequireRune(player, id);
  if (rune->Level < 2) throw Refusal("This rune is at its first level");
  Pay(player, {Symbol::PriceOfReset()});
  // The refund reads the rune's level, so it must come before SetRune puts that back to 1.
  Grant(player, ItemsForLevels(1, rune->Level));
  // The ids are needed here, so the list may be cleared only afterwards. SetRune then gives it
  // empty sockets again.
  RunesOf(player).ResetSymbol(rune->InscriptIds);
  rune->InscriptIds.clear();
  SetRune(player, id, rune->Star, 1);
  UpdatePower(player);
  return rune;
});

Command upgradeSymbolCollection("UpgradeSymbolCollection", [](Player& player, int32_t id) {
  auto& suit = Lookup<SymbolSuitConfig>(id);
  if (!suit) throw Refusal("There is no such set");
  auto& runes = RunesOf(player);
  int32_t level = runes.LevelOfSuit(id);
  if (level >= suit->MaxLevels) throw Refusal("This set is at its last level");
  int32_t ready = runes.CountAtStar(suit->CollectionIds, Symbol::StarForNextLevel(*suit, level));
  // Every rune of the set must have the stars: three ready out of four still refuse. Level 0 is a
  // set that hasn't been raised yet.
  if (size_t(ready) < suit->CollectionIds.size())
    throw Refusal(level == 0 ? "Unlock every rune of the set first" : "Its runes need more stars");
  auto raised = New<Symbol::SymbolCollection>(id, level + 1);
  runes.UpdateCollection(raised);
  UpdatePower(player);
  return raised;
});

}  // namespace
}  // namespace Sandbox
