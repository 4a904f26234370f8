// What rivals and the automatic attack decide. Both give the orders that a player could give.
#include <algorithm>

#include "records/guild/HexMap.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

// Shares of the full energy, in percent.
constexpr int32_t kEnergyToSetOut = 80, kEnergyToGoOn = 35, kEnergyToFightOn = 15;

bool HasEnergy(const Soldier& soldier, int32_t percent) {
  return int64_t(soldier.Energy) * 100 >= int64_t(soldier.MaxEnergy) * percent;
}

}  // namespace

// Rivals take their time, as people do, which leaves the player something to conquer.
void Battle::ActAsRival(Soldier& rival) {
  constexpr int32_t kPause = 10, kLongerPause = 30, kPauseInSiege = 3, kPatience = 4;
  const int32_t base = board.bases[rival.Side];
  rival.ActsAt = state.Clock + kPause + Roll(kLongerPause);
  if (rival.At == base) {
    if (!HasEnergy(rival, kEnergyToSetOut)) DrawOnReserve(rival, rival.MaxEnergy);
    if (!HasEnergy(rival, kEnergyToSetOut) || MustRest(rival)) {
      rival.ActsAt = state.Clock + kPause;
      return;
    }
  } else if (state.Sites[rival.At].Owner != rival.Side && CanReach(rival.Side, rival.At) &&
             HasEnergy(rival, kEnergyToFightOn)) {
    rival.ActsAt = state.Clock + kFightSeconds + kPauseInSiege + Roll(kPauseInSiege);
    if (Attack(rival) || Roll(kPatience) > 0) return;
  }
  int32_t target = HasEnergy(rival, kEnergyToGoOn) ? ChooseTarget(rival) : base;
  if (March(rival, target)) rival.ActsAt = rival.Arrival + kPauseInSiege;
}

// Prefers what is worth much and near, and where a few comrades are but no crowd. Of the own
// buildings only those under attack count for much.
int32_t Battle::ChooseTarget(const Soldier& rival) {
  constexpr double kByComrades[] = {1, 1.5, 1, 0.4, 0.1};
  constexpr double kToGuard = 0.15, kToDefend = 1.5, kToStormBase = 0.1, kNobodys = 1.5;
  constexpr int32_t kLeastWorth = 40, kNearSeconds = 15, kLeastWhim = 20, kWhim = 100;
  std::vector<int32_t> comrades(state.Sites.size()), enemies(state.Sites.size());
  for (const Soldier& other : state.Soldiers)
    if (&other != &rival) ++(other.Side == rival.Side ? comrades : enemies)[other.To];

  int32_t best = board.bases[rival.Side];
  double bestAppeal = 0;
  const std::vector<int32_t>& distances = board.sites[rival.At].marchSeconds;
  for (int32_t index = 0; index < int32_t(state.Sites.size()); ++index) {
    if (!CanReach(rival.Side, index)) continue;
    const Board::Site& site = board.sites[index];
    int32_t owner = state.Sites[index].Owner;
    double appeal = double(kLeastWorth + site.score) / (kNearSeconds + distances[index]);
    if (owner == rival.Side && enemies[index] > 0)
      appeal *= kToDefend;
    else if (owner == rival.Side)
      appeal *= site.type == TileType::Base ? 0 : kToGuard;
    else if (site.type == TileType::Base)
      appeal *= kToStormBase;
    else if (owner == kNone)
      appeal *= kNobodys;
    appeal *= kByComrades[std::min<size_t>(comrades[index], std::size(kByComrades) - 1)];
    appeal *= kLeastWhim + Roll(kWhim);
    if (appeal <= bestAppeal) continue;
    best = index;
    bestAppeal = appeal;
  }
  return best;
}

// Marches to the target, fights there, and comes back after healing. At a building of the own guild
// the soldier stands guard. It ends when the building is taken or out of reach.
void Battle::ActAutomatically(Soldier& soldier) {
  constexpr int32_t kPause = 1;
  soldier.ActsAt = state.Clock + kPause;
  if (!CanReach(soldier.Side, soldier.AutoTarget)) {
    soldier.AutoTarget = kNone;
  } else if (soldier.At != soldier.AutoTarget) {
    if (!IsHome(soldier) || HasEnergy(soldier, kEnergyToSetOut)) March(soldier, soldier.AutoTarget);
  } else {
    auto next = FindOpponent(soldier, "");
    if (soldier.OnlyGuards && next && next->SoldierIndex != kNone) return;
    if (Attack(soldier)) soldier.ActsAt += kFightSeconds;
  }
}

}  // namespace Sandbox::GuildWar
