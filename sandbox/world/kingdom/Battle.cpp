#include "sandbox/world/kingdom/Battle.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "records/guild/HexMap.h"
#include "sandbox/Server.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox::GuildWar {
namespace {

using DezariDozeror::DTO::TilePlayerStatus;

constexpr size_t kRivalsOfSide = 9, kKeptConquests = 50;
constexpr int32_t kTaken = 1, kLost = 2;
constexpr int32_t kFirstRivalSetsOut = 5, kLastRivalSetsOut = 240;
constexpr int32_t kGuardRestSeconds = 10, kRestsToFullGuard = 12;

// A large guild sends only some of its rivals, from all ranks, so that the sides are about even.
std::vector<int32_t> FieldedRivals(const Event& event, const std::string& guildId) {
  std::vector<int32_t> all, fielded;
  for (size_t i = 0; i < event.Members.size(); ++i)
    if (event.Members[i].GuildId == guildId && IsRivalId(event.Members[i].RoleId))
      all.push_back(int32_t(i));
  size_t count = std::min(all.size(), kRivalsOfSide);
  for (size_t i = 0; i < count; ++i) fielded.push_back(all[i * all.size() / count]);
  return fielded;
}

}  // namespace

void Battle::Prepare(const Group& group) {
  Period times = StageTimes(event.Number, Stage::Battle, event.Round);
  state.Start = state.Clock = times.start;
  state.End = times.end;
  SeededChance chance(fmt::format("guild war {} {}", event.Number, group.Id));
  state.Dice = Random::Next() | 1;

  std::vector<int32_t> buffs = {kEnergyBuff, kSoldierBuff, kRecoverBuff, kMoveBuff};
  for (const Board::Site& site : board.sites) {
    Holding& holding = state.Sites.emplace_back();
    holding.Guards.assign(site.guards, site.guardEnergy);
    if (site.type != TileType::Keep || buffs.empty()) continue;
    holding.BuffId = buffs[Roll(int32_t(buffs.size()))];
    std::erase(buffs, holding.BuffId);
  }

  double logPowers = 0;
  for (auto& id : group.GuildIds) {
    auto side = int32_t(state.Guilds.size());
    state.Guilds.push_back(int32_t(event.FindGuild(id) - event.Guilds.data()));
    state.Sites[board.bases[side]].Owner = side;
    for (int32_t member : FieldedRivals(event, id)) {
      Soldier& rival = AddSoldier(member, side);
      rival.IsRival = true;
      rival.ActsAt = state.Start + kFirstRivalSetsOut + Roll(kLastRivalSetsOut);
      logPowers += std::log1p(double(event.Members[member].Power));
    }
  }
  if (!state.Soldiers.empty())
    state.MeanPower = std::llround(std::exp(logPowers / double(state.Soldiers.size())));
}

Soldier& Battle::AddSoldier(int32_t member, int32_t side) {
  Soldier& soldier = state.Soldiers.emplace_back();
  soldier.Member = member;
  soldier.Side = side;
  soldier.At = soldier.To = board.bases[side];
  soldier.Energy = soldier.MaxEnergy = int32_t(WarEnergy::CapOfPower(event.Members[member].Power));
  soldier.Reserve = kReserveCapacity / 2;
  return soldier;
}

void Battle::PlayUntil(int64_t time) {
  while (state.Clock < std::min(time, state.End)) PlaySecond();
}

void Battle::PlaySecond() {
  int64_t now = ++state.Clock;
  while (!state.Duels.empty() && state.Duels.front().Start + kFightSeconds <= now) {
    Duel duel = state.Duels.front();
    state.Duels.erase(state.Duels.begin());
    EndDuel(duel);
  }

  int32_t rates[kGuildsOfGroup] = {};
  bool isOut[kGuildsOfGroup] = {};
  for (int32_t side = 0; side < int32_t(state.Guilds.size()); ++side) {
    rates[side] = RecoveryRateOf(side);
    isOut[side] = IsOut(side);
  }
  for (Soldier& soldier : state.Soldiers) {
    if (isOut[soldier.Side]) continue;
    if (soldier.IsMarching() && soldier.Arrival <= now) Place(soldier, soldier.To);
    Rest(soldier, rates[soldier.Side]);
    if (soldier.ActsAt > now || soldier.IsMarching() || soldier.IsFighting) continue;
    if (soldier.IsRival && !state.AreRivalsIdle) ActAsRival(soldier);
    if (soldier.AutoTarget != kNone) ActAutomatically(soldier);
  }
  if ((now - state.Start) % kGuardRestSeconds == 0) RestGuards();
  if ((now - state.Start) % 60 == 0) PayHoldings();
}

void Battle::Rest(Soldier& soldier, int32_t rate) {
  if (soldier.Reserve < kReserveCapacity)
    soldier.Reserve = std::min(soldier.Reserve + kReserveRate, kReserveCapacity);
  if (soldier.Energy < soldier.MaxEnergy && !soldier.IsFighting && IsHome(soldier))
    soldier.Energy = std::min(soldier.Energy + rate, soldier.MaxEnergy);
  if (state.Clock >= soldier.WeakSince + soldier.Weakness * WarEnergy::kWeaknessSecondsPerLevel)
    soldier.Weakness = 0;
}

// Guards recover, also the fallen ones, while no attacker stands at their building.
void Battle::RestGuards() {
  std::vector<char> isBesieged(state.Sites.size());
  for (const Soldier& soldier : state.Soldiers)
    if (!soldier.IsMarching() && state.Sites[soldier.At].Owner != soldier.Side)
      isBesieged[soldier.At] = true;
  for (size_t site = 0; site < state.Sites.size(); ++site) {
    Holding& holding = state.Sites[site];
    if (isBesieged[site] || (holding.Owner != kNone && IsOut(holding.Owner))) continue;
    int32_t full = board.sites[site].guardEnergy;
    for (int32_t& energy : holding.Guards)
      if (energy < full) energy = std::min(energy + full / kRestsToFullGuard, full);
  }
}

void Battle::PayHoldings() {
  for (size_t index = 0; index < state.Sites.size(); ++index) {
    const Board::Site& site = board.sites[index];
    if (state.Sites[index].Owner == kNone || site.type == TileType::Base) continue;
    Guild& guild = GuildOn(state.Sites[index].Owner);
    guild.Rounds.back().DragonPoint += site.score;
    std::ranges::find(guild.Mines, site.top, &Mine::Position)->Mined += site.scalesPerMinute;
  }
}

bool Battle::MustRest(const Soldier& soldier) const {
  return IsHome(soldier) && soldier.Energy < soldier.EnergyToLeave(soldier.Weakness);
}

bool Battle::IsPresent(const Soldier& soldier, int32_t site) const {
  if (!soldier.StandsAt(site) || IsOut(soldier.Side)) return false;
  return soldier.IsFighting || !MustRest(soldier);
}

bool Battle::IsProtectionOn() const {
  int64_t played = state.Clock - state.Start;
  return played < kProtectionEnds || played >= kProtectionReturns;
}

bool Battle::HasBuff(int32_t side, Buff buff) const {
  if (side == kNone || state.Clock < state.Start + kBuffsBegin) return false;
  for (const Holding& holding : state.Sites)
    if (holding.BuffId == buff) return holding.Owner == side;
  return false;
}

int32_t Battle::RecoveryRateOf(int32_t side) const {
  return kRecoveryRate * (100 + (HasBuff(side, kRecoverBuff) ? kBuffPercent[kRecoverBuff] : 0)) /
         100;
}

bool Battle::IsOpen(int32_t site) const {
  int32_t type = board.sites[site].type, owner = state.Sites[site].Owner;
  if (type == TileType::Base && (owner == kNone || IsOut(owner))) return false;
  return (type != TileType::Base && type != TileType::Centre) || !IsProtectionOn();
}

bool Battle::CanReach(int32_t side, int32_t site) const {
  if (state.Sites[site].Owner == side) return true;
  for (int32_t border : board.sites[site].borders)
    if (state.Sites[border].Owner == side) return IsOpen(site);
  return false;
}

bool Battle::CanMarch(const Soldier& soldier, int32_t site) const {
  if (soldier.IsMarching() || soldier.IsFighting || IsOut(soldier.Side)) return false;
  return site != soldier.At && !MustRest(soldier) && CanReach(soldier.Side, site);
}

int32_t Battle::MarchSeconds(const Soldier& soldier, int32_t site) const {
  if (site == soldier.At) return 0;
  int32_t saved = HasBuff(soldier.Side, kMoveBuff) ? kBuffPercent[kMoveBuff] : 0;
  return board.sites[soldier.At].marchSeconds[site] * (100 - saved) / 100;
}

bool Battle::CanAccelerate(const Soldier& soldier) const {
  return soldier.IsMarching() && soldier.Arrival - state.Clock > 1;
}

bool Battle::IsGuardFighting(int32_t site, int32_t guard) const {
  for (const Duel& duel : state.Duels)
    if (duel.Site == site && duel.Defender.GuardIndex == guard) return true;
  return false;
}

// The id of a guard contains "npc".
Ptr<TilePlayerStatus> Battle::Describe(int32_t site, Opponent who) const {
  auto status = New<TilePlayerStatus>();
  int32_t side = state.Sites[site].Owner;
  if (who.SoldierIndex == kNone) {
    status->RoleId = fmt::format("npc_{}_{}", site, who.GuardIndex);
    status->CurrentEnergy = state.Sites[site].Guards[who.GuardIndex];
    status->MaxEnergy = board.sites[site].guardEnergy;
  } else {
    const Soldier& soldier = state.Soldiers[who.SoldierIndex];
    side = soldier.Side;
    status->RoleId = MemberOf(soldier).RoleId;
    status->ServerId = MemberOf(soldier).ServerId;
    status->CurrentEnergy = soldier.Energy;
    status->MaxEnergy = soldier.MaxEnergy;
  }
  if (side != kNone) status->UnionId = GuildOn(side).Id;
  status->FinalEnergy = status->CurrentEnergy;
  return status;
}

bool Battle::March(Soldier& soldier, int32_t site) {
  if (!CanMarch(soldier, site)) return false;
  soldier.MarchSeconds = MarchSeconds(soldier, site);
  soldier.To = site;
  soldier.MarchStart = state.Clock;
  soldier.Arrival = state.Clock + soldier.MarchSeconds;
  soldier.NewsSite = kNone;
  return true;
}

bool Battle::Accelerate(Soldier& soldier) {
  if (!CanAccelerate(soldier)) return false;
  soldier.Accelerations.push_back(state.Clock);
  soldier.Arrival = state.Clock + (soldier.Arrival - state.Clock) / 2;
  return true;
}

void Battle::Place(Soldier& soldier, int32_t site) {
  soldier.At = soldier.To = site;
  soldier.Accelerations.clear();
}

std::optional<Opponent> Battle::FindOpponent(const Soldier& soldier,
                                             const std::string& roleId) const {
  const int32_t site = soldier.At;
  const Holding& holding = state.Sites[site];
  std::vector<Opponent> attackers, defenders, guards;
  for (const Soldier& other : state.Soldiers)
    if (other.Side != soldier.Side && !other.IsFighting && IsPresent(other, site))
      (other.Side == holding.Owner ? defenders : attackers).push_back({IndexOf(other), kNone});
  for (int32_t guard = 0; guard < int32_t(holding.Guards.size()); ++guard)
    if (holding.Guards[guard] > 0 && !IsGuardFighting(site, guard))
      guards.push_back({kNone, guard});

  for (Opponent each : !attackers.empty() ? attackers : !defenders.empty() ? defenders : guards)
    if (roleId.empty() || Describe(site, each)->RoleId == roleId) return each;
  return {};
}

bool Battle::Attack(Soldier& soldier, const std::string& roleId) {
  if (soldier.IsMarching() || soldier.IsFighting) return false;
  if (state.Sites[soldier.At].Owner == soldier.Side || !CanReach(soldier.Side, soldier.At))
    return false;
  auto opponent = FindOpponent(soldier, roleId);
  if (!opponent) return roleId.empty() && TakeIfUndefended(soldier);
  BeginDuel(soldier, *opponent);
  return true;
}

int32_t Battle::DrawOnReserve(Soldier& soldier, int32_t most) {
  int32_t moved = std::min({most, soldier.Reserve, soldier.MaxEnergy - soldier.Energy});
  soldier.Reserve -= moved;
  soldier.Energy += moved;
  return moved;
}

bool Battle::TakeIfUndefended(Soldier& soldier) {
  const int32_t site = soldier.At, owner = state.Sites[site].Owner;
  if (owner == soldier.Side || !CanReach(soldier.Side, site)) return false;
  for (int32_t energy : state.Sites[site].Guards)
    if (energy > 0) return false;
  for (const Soldier& other : state.Soldiers)
    if (other.Side == owner && IsPresent(other, site)) return false;

  for (Soldier& each : state.Soldiers) {
    if (each.Side != soldier.Side) continue;
    if (each.AutoTarget == site) each.AutoTarget = kNone;
    if (!each.StandsAt(site)) continue;
    MemberOf(each).Score += board.sites[site].score;
    each.NewsSite = site;
    each.BeatenBy = nullptr;
  }
  WriteConquest(soldier.Side, kTaken, owner, site);
  WriteConquest(owner, kLost, soldier.Side, site);
  GuildOn(soldier.Side).Rounds.back().DragonPoint += board.sites[site].score;
  if (board.sites[site].type == TileType::Base)
    Eliminate(owner);
  else
    ChangeOwner(site, soldier.Side);
  return true;
}

void Battle::WriteConquest(int32_t side, int32_t status, int32_t otherSide, int32_t site) {
  if (side == kNone || GuildOn(side).ServerId != Server::kId) return;
  auto& history = GuildOn(side).Conquests.Edit();
  std::string otherId = otherSide == kNone ? "" : GuildOn(otherSide).Id;
  history.insert(history.begin(),
                 New<ConquestHistoryData>(status, otherId, board.sites[site].top, state.Clock));
  if (history.size() > kKeptConquests) history.pop_back();
}

// The building gets fresh guards.
void Battle::ChangeOwner(int32_t index, int32_t side) {
  const Board::Site& site = board.sites[index];
  Holding& holding = state.Sites[index];
  for (int32_t each : {holding.Owner, side}) {
    if (each == kNone) continue;
    auto& mines = GuildOn(each).Mines;
    auto mine = std::ranges::find(mines, site.top, &Mine::Position);
    if (mine == mines.end()) mine = mines.insert(mine, {site.top, site.scalesPerMinute});
    mine->IsHeld = each == side;
  }
  holding.Owner = side;
  holding.Guards.assign(site.guards, site.guardEnergy);
}

// The ruin of the base stays the guild's. Its other buildings become nobody's.
void Battle::Eliminate(int32_t side) {
  const int32_t base = board.bases[side];
  GuildOn(side).Rounds.back().EliminatedAt = state.Clock;
  std::erase_if(state.Duels, [&](const Duel& duel) {
    Soldier& attacker = state.Soldiers[duel.Attacker];
    int32_t index = duel.Defender.SoldierIndex;
    Soldier& defender = index == kNone ? attacker : state.Soldiers[index];
    if (attacker.Side != side && defender.Side != side && state.Sites[duel.Site].Owner != side)
      return false;
    attacker.IsFighting = defender.IsFighting = false;
    return true;
  });
  for (int32_t site = 0; site < int32_t(state.Sites.size()); ++site)
    if (state.Sites[site].Owner == side && site != base) ChangeOwner(site, kNone);
  std::ranges::fill(state.Sites[base].Guards, 0);
  for (Soldier& soldier : state.Soldiers) {
    if (soldier.Side == side) Place(soldier, base);
    if (soldier.Side == side || soldier.AutoTarget == base) soldier.AutoTarget = kNone;
  }
}

// A xorshift generator.
int32_t Battle::Roll(int32_t limit) {
  state.Dice ^= state.Dice << 13;
  state.Dice ^= state.Dice >> 17;
  state.Dice ^= state.Dice << 5;
  return int32_t(state.Dice % uint32_t(limit));
}

}  // namespace Sandbox::GuildWar
