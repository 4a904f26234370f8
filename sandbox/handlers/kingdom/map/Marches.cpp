// What the map shows, and the player's orders on it.
#include <algorithm>
#include <cstdio>
#include <numeric>

#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "records/guild/HexMap.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

using namespace DezariDozeror::DTO;

// A cell as commands carry it: "(3;-2;0)".
int32_t SiteOf(const std::string& text) {
  Cell cell;
  int32_t site = kNone;
  if (std::sscanf(text.c_str(), "(%9d;%9d;%9d)", &cell.x, &cell.y, &cell.z) == 3)
    site = Board::Get().SiteAt(cell);
  if (site == kNone) throw Refusal("No building stands there");
  return site;
}

template <class Record>
Ptr<Record> Identify(const Battle& battle, const Soldier& soldier) {
  auto record = New<Record>();
  record->RoleId = battle.MemberOf(soldier).RoleId;
  record->ServerId = battle.MemberOf(soldier).ServerId;
  record->UnionId = battle.GuildOn(soldier.Side).Id;
  return record;
}

std::string OwnerOf(const Battle& battle, int32_t site) {
  int32_t side = battle.state.Sites[site].Owner;
  return side == kNone ? "" : battle.GuildOn(side).Id;
}

// The one with the best score of a guild marches as a whole figure.
bool IsChampion(const Battle& battle, const Soldier& soldier) {
  int64_t score = battle.MemberOf(soldier).Score;
  return score > 0 && std::ranges::none_of(battle.state.Soldiers, [&](const Soldier& other) {
           return other.Side == soldier.Side && battle.MemberOf(other).Score > score;
         });
}

Ptr<PlayerStatus> DescribeMarch(const Battle& battle, const Soldier& soldier) {
  auto status = Identify<PlayerStatus>(battle, soldier);
  status->From = battle.board.sites[soldier.At].top;
  status->To = battle.board.sites[soldier.To].top;
  status->ShowUser = IsChampion(battle, soldier);
  status->IsEliminated = battle.IsOut(soldier.Side);
  status->AccelerateTimestamp = List<int64_t>(soldier.Accelerations);
  if (soldier.IsMarching()) {
    status->Timestamp = soldier.MarchStart;
    status->Duration = soldier.MarchSeconds;
  }
  return status;
}

Ptr<TileDynamicData> DescribeBuilding(const Battle& battle, int32_t index) {
  const Board::Site& site = battle.board.sites[index];
  const Holding& holding = battle.state.Sites[index];
  auto tile = New<TileDynamicData>();
  tile->Position = site.top;
  tile->CurrentEnergy = std::accumulate(holding.Guards.begin(), holding.Guards.end(), 0);
  tile->MaxEnergy = site.guards * site.guardEnergy;
  tile->UnionId = OwnerOf(battle, index);
  tile->BuffId = holding.BuffId;
  tile->IsBattle = std::ranges::count(battle.state.Duels, index, &Duel::Site) > 0;
  tile->Defenders = kEmpty;
  for (const Soldier& soldier : battle.state.Soldiers)
    if (soldier.Side == holding.Owner && battle.IsPresent(soldier, index))
      tile->Defenders.push_back(Identify<PlayerInfo>(battle, soldier));
  return tile;
}

void DescribeMap(MapStatus& status, const Battle& battle, const std::string& viewerId) {
  const BattleState& state = battle.state;
  for (int32_t site = 0; site < int32_t(state.Sites.size()); ++site)
    status.Tiles.push_back(DescribeBuilding(battle, site));
  status.Players = kEmpty;
  for (const Soldier& soldier : state.Soldiers)
    if (battle.MemberOf(soldier).RoleId != viewerId)
      status.Players.push_back(DescribeMarch(battle, soldier));
  if (state.StreakHolder != kNone) {
    const Soldier& holder = state.Soldiers[state.StreakHolder];
    status.ConsecutiveWinPlayer = Identify<ConsecutiveWinPlayer>(battle, holder);
    status.ConsecutiveWinPlayer->ConsecutiveWin = holder.Streak;
  }
  status.EndProtectTimestamp = state.Start + kProtectionEnds;
  status.StartProtectTimestamp = state.Start + kProtectionReturns;
  status.EndTimestamp = state.End;
  status.CanAttackCenter = !battle.IsProtectionOn();
  status.StartAttackCenterTimestamp = status.EndProtectTimestamp;
  status.AccelerateCost = kAccelerationPrice;
}

void DescribeViewer(MapStatus& status, const Battle& battle, const Soldier& soldier) {
  status.You = DescribeMarch(battle, soldier);
  status.CurrentEnergy = soldier.Energy;
  status.MaxEnergy = soldier.MaxEnergy;
  status.BuffIds = kEmpty;
  for (int32_t buff = 0; buff < kBuffCount; ++buff)
    if (battle.HasBuff(soldier.Side, Buff(buff))) status.BuffIds.push_back(buff);
  status.CanAccelerate = battle.CanAccelerate(soldier);
  status.AutoMove = soldier.AutoTarget != kNone;
  status.OnlyNpc = status.AutoMove && soldier.OnlyGuards;
  if (status.AutoMove) status.AutoMoveTile = battle.board.sites[soldier.AutoTarget].top;
  status.IsFighting = soldier.IsFighting;
  status.WeakenedLevel = soldier.Weakness;
}

void TellNews(MapStatus& status, Soldier& soldier) {
  // A client that has missed the last reply waits so long before it asks again.
  constexpr int64_t kSecondsUntilRetry = 5;
  int64_t now = Time::UnixSeconds();
  bool hasMissedReply = now - std::exchange(soldier.AskedAt, now) >= kSecondsUntilRetry;
  int32_t site = std::exchange(soldier.NewsSite, kNone);
  if (site == kNone && hasMissedReply) site = soldier.ToldSite;
  soldier.ToldSite = site;
  if (site == kNone) return;
  status.LastOpponent = soldier.BeatenBy;
  status.LastLost = bool(soldier.BeatenBy);
  status.LastTake = !status.LastLost;
}

Command getMapStatus("DKGetMapStatus", [](Player& player, std::string groupId) {
  auto seat = FindSeat(player);
  MapStatus status;
  DescribeMap(status, BattleOfGroup(player, groupId), player.id);
  if (seat) {
    DescribeViewer(status, seat->battle, seat->soldier);
    TellNews(status, seat->soldier);
  } else {
    status.You = New<PlayerStatus>();
    status.You->RoleId = player.id;
    status.You->IsEliminated = true;
  }
  return status;
});

void ListQueues(TileStatus& status, const Battle& battle, int32_t site) {
  const Holding& holding = battle.state.Sites[site];
  status.Attackers = kEmpty;
  status.Defenders = kEmpty;
  status.NPCs = kEmpty;
  status.FightingPlayers = kEmpty;
  for (const Soldier& soldier : battle.state.Soldiers)
    if (!soldier.IsFighting && battle.IsPresent(soldier, site))
      (soldier.Side == holding.Owner ? status.Defenders : status.Attackers)
          .push_back(battle.Describe(site, {battle.IndexOf(soldier), kNone}));
  for (int32_t guard = 0; guard < int32_t(holding.Guards.size()); ++guard)
    if (holding.Guards[guard] > 0 && !battle.IsGuardFighting(site, guard))
      status.NPCs.push_back(battle.Describe(site, {kNone, guard}));
  for (const Duel& duel : battle.state.Duels) {
    if (duel.Site != site) continue;
    auto fight = New<TileFighting>(battle.Describe(site, {duel.Attacker, kNone}),
                                   battle.Describe(site, duel.Defender), duel.Start, kFightSeconds);
    fight->Attacker->FinalEnergy = duel.AttackerLeft;
    fight->Defender->FinalEnergy = duel.DefenderLeft;
    status.FightingPlayers.push_back(fight);
  }
}

// `CanMove` tells of the way and the player's energy. It also holds during a march or a fight, and
// where the player stands.
Command getTileStatus("DKGetTileStatus", [](Player& player, std::string cell) {
  int32_t site = SiteOf(cell);
  auto [battle, soldier] = RequireSeat(player);
  TileStatus status;
  status.CanMove = battle.CanReach(soldier.Side, site) && !battle.MustRest(soldier);
  status.Point = battle.board.sites[site].score;
  status.MoveDuration = battle.MarchSeconds(soldier, site);
  status.BuffId = battle.state.Sites[site].BuffId;
  status.AutoMove = soldier.AutoTarget == site;
  status.OnlyNPC = status.AutoMove && soldier.OnlyGuards;
  status.UnionId = OwnerOf(battle, site);
  ListQueues(status, battle, site);
  return status;
});

// A march or an attack by hand ends the automatic attack.
Command march("DKMove", [](Player& player, std::string cell) {
  int32_t site = SiteOf(cell);
  auto [battle, soldier] = RequireActiveSeat(player);
  if (!battle.March(soldier, site)) return false;
  soldier.AutoTarget = kNone;
  return true;
});

Command accelerate("DKAccelerate", [](Player& player) {
  auto [battle, soldier] = RequireActiveSeat(player);
  if (!battle.CanAccelerate(soldier)) throw Refusal("There is no march to speed up");
  Pay(player, {{Props::Gems, kAccelerationPrice}});
  battle.Accelerate(soldier);
});

Command attack("DKAttack", [](Player& player, std::string roleId) {
  auto [battle, soldier] = RequireActiveSeat(player);
  if (!battle.Attack(soldier, roleId)) return false;
  soldier.AutoTarget = kNone;
  return true;
});

Command setAuto("DKAuto", [](Player& player, std::string cell, bool isOn, bool onlyGuards) {
  int32_t site = SiteOf(cell);
  auto [battle, soldier] = RequireActiveSeat(player);
  if (isOn && !battle.CanReach(soldier.Side, site)) return false;
  soldier.AutoTarget = isOn ? site : kNone;
  soldier.OnlyGuards = onlyGuards;
  return true;
});

Command getBuffs("DKGetBuffs", [](Player& player) {
  Battle battle = RequireSeat(player).battle;
  DKBuffs buffs{kEmpty, battle.state.Start + kBuffsBegin, battle.state.End};
  for (size_t site = 0; site < battle.state.Sites.size(); ++site)
    if (int32_t buff = battle.state.Sites[site].BuffId; buff != kNone)
      buffs.TileBuffs.push_back(New<TileBuff>(battle.board.sites[site].top, buff));
  return buffs;
});

}  // namespace
}  // namespace Sandbox::GuildWar
