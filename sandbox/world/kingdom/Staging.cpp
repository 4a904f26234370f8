/*
 * Turns a list of words into one direct change to the player's running battle. The first word
 * chooses the order, and the count of words must fit it exactly, so a missing or extra number ends
 * in the same exception as an unknown order. The changes go straight to the battle's state or
 * through its own methods.
 */
#include "sandbox/world/kingdom/Staging.h"

#include <algorithm>
#include <stdexcept>

#include "records/guild/HexMap.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

void BringRival(Battle& battle, const Soldier& player) {
  Soldier* strongest = nullptr;
  for (Soldier& each : battle.state.Soldiers) {
    if (!each.IsRival || each.Side == player.Side || each.IsFighting || battle.IsOut(each.Side))
      continue;
    // Only a greater power replaces the choice, so among equals the first in `Soldiers` is taken.
    if (!strongest || battle.MemberOf(each).Power > battle.MemberOf(*strongest).Power)
      strongest = &each;
  }
  if (!strongest) throw std::runtime_error("no enemy is free");
  battle.Place(*strongest, player.To);
  strongest->Energy = strongest->MaxEnergy;
}

}  // namespace

void StageBattle(Player& player, const std::vector<std::string>& order) {
  auto [battle, soldier] = RequireActiveSeat(player);
  auto is = [&](const char* name, size_t numbers) {
    return order.size() == numbers + 1 && order[0] == name;
  };
  if (is("calm", 0)) {
    battle.state.AreRivalsIdle = true;
  } else if (is("energy", 1)) {
    // With a maximum of 50, "energy 0" gives 1 and "energy 80" gives 50. A word that isn't a
    // number makes `std::stoi` throw.
    soldier.Energy = std::clamp(std::stoi(order[1]), 1, soldier.MaxEnergy);
  } else if (is("take", 2)) {
    int32_t site = battle.board.SiteAt({std::stoi(order[1]), std::stoi(order[2])});
    if (site == kNone || battle.board.sites[site].type == TileType::Base)
      throw std::runtime_error("no objective stands there");
    battle.ChangeOwner(site, soldier.Side);
  } else if (is("raid", 0)) {
    // This only sets the target; `ActAutomatically` then does the marching and fighting. A base
    // without neighbours makes `at` throw.
    soldier.AutoTarget = battle.board.sites[battle.board.bases[soldier.Side]].borders.at(0);
  } else if (is("rival", 0)) {
    BringRival(battle, soldier);
  } else if (is("fall", 0)) {
    battle.Eliminate(soldier.Side);
  } else {
    throw std::runtime_error("the orders are in sandbox/world/kingdom/Staging.h");
  }
}

}  // namespace Sandbox::GuildWar
