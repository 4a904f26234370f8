// The healing room, and the egg shells that fights drop.
#include <algorithm>

#include "engine/base/Calendar.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

constexpr int32_t kShellsOfDragon = 100, kQualityOfShellDragon = 3;

std::string WithOffset(int64_t time) {
  return time ? Calendar::Print(DateTime{time}, "yyyy-MM-dd\\THH:mm:ss") + "+00:00" : "";
}

Soldier& RequireSoldierAtBase(Player& player) {
  auto [battle, soldier] = RequireActiveSeat(player);
  if (!battle.IsHome(soldier)) throw Refusal("Return to your base first");
  if (soldier.IsFighting) throw Refusal("Finish your fight first");
  return soldier;
}

Command getEnergy("DKGetEnergy", [](Player& player, std::string /*ownRoleId*/) {
  auto [battle, soldier] = RequireSeat(player);
  int32_t weakSeconds = soldier.Weakness * WarEnergy::kWeaknessSecondsPerLevel;
  HealingRoomInfo room;
  room.CombatPower = PowerOf(player);
  room.CurrentEnergy = soldier.Energy;
  room.FightEnergy = soldier.MaxEnergy;
  room.Energyball = New<Energyball>(soldier.Reserve, kReserveCapacity, kReserveRate);
  room.WeakenedState = New<WeaknessState>();
  if (soldier.Weakness > 0)
    *room.WeakenedState = {soldier.Weakness, WithOffset(soldier.WeakSince), weakSeconds,
                           float(WarEnergy::kPercentToLeave[soldier.Weakness])};
  room.RecoveryRate = battle.RecoveryRateOf(soldier.Side);
  room.Config = New<Config>(kRecoveryRate, soldier.MaxEnergy, soldier.EnergyToLeave(0),
                            soldier.EnergyToLeave(std::max(soldier.Weakness, 1)), weakSeconds,
                            WithOffset(soldier.ResetAt));
  return room;
});

// The client sends -1 as the room opens, which only brings the battle up to date.
Command useReserve("DKUpdateEnergy", [](Player& player, int64_t amount) {
  if (amount < -1) throw Refusal("Choose how much");
  if (amount == -1)
    RequireSeat(player);
  else
    Battle::DrawOnReserve(RequireSoldierAtBase(player),
                          int32_t(std::min<int64_t>(amount, kReserveCapacity)));
});

// The power that the client names is ignored.
Command resetEnergy("DKResetEnergy", [](Player& player, int64_t /*power*/) {
  Soldier& soldier = RequireSoldierAtBase(player);
  int32_t full = int32_t(WarEnergy::CapOfPower(PowerOf(player)));
  if (soldier.ResetAt) throw Refusal("Energy can be reset once a round");
  if (soldier.Energy >= full) throw Refusal("Energy is full");
  soldier.ResetAt = Time::UnixSeconds();
  soldier.Energy = soldier.MaxEnergy = full;
});

// Fruit that would be wasted stays in the bag.
Command eatFruit("DKUseDragonFruit", [](Player& player, int32_t count) {
  if (count < 0) throw Refusal("Choose how many");
  Soldier& soldier = RequireSoldierAtBase(player);
  int32_t missing = soldier.MaxEnergy - soldier.Energy;
  if (missing == 0) throw Refusal("Energy is full");
  int32_t eaten = std::min(count, (missing + kEnergyOfFruit - 1) / kEnergyOfFruit);
  Pay(player, {{kDragonFruit, eaten}});
  soldier.Energy += std::min(eaten * kEnergyOfFruit, missing);
});

Command exchangeShells("DKExchangeEggShell", [](Player& player) {
  std::vector<int32_t> kinds;
  for (auto& row : ConfigManager::Instance().GetList<DragonGenieConfig>())
    if (row->Quality == kQualityOfShellDragon) kinds.push_back(row->Id);
  int32_t kind = kinds.at(Random::Range(0, int32_t(kinds.size())));
  RequireBagRoom(player);
  Pay(player, {{kEggShell, kShellsOfDragon}});
  PutIntoBag(player, MakeDragon(kind));
  UpdatePower(player);
  player.Push("DragonDataUpdate", player.data.DragonData);
});

Veteran veteransSpoils([](Player& player) {
  auto& counts = player.data.GameData->Asserts;
  counts[kDragonFruit] = 12;
  counts[kEggShell] = 130;
});

}  // namespace
}  // namespace Sandbox::GuildWar
