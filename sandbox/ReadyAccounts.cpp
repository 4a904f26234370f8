#include "engine/base/Calendar.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Accounts.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

// Sets what the features' shares of the veteran build on, and may overwrite.
void GrowIntoVeteran(Player& player) {
  BackdateOpening(player.server, Veteran::kDays);
  player.data.CreateTime -= int64_t(Veteran::kDays - 1) * kSecondsOfDay;
  PlaceAtLevel(player, Veteran::kLevel);

  GameData& game = *player.data.GameData;
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
    if (!item->IsDisplay) continue;
    bool spentInBulk = item->Type == "Currency" || item->Type == "Material";
    game.Asserts[item->Id] = spentInBulk && !item->IsFragment ? 5000 : 5;
  }
  game.Asserts[Props::Gold] = 12'850'000;
  game.Asserts[Props::Gems] = 24'800;
}

}  // namespace

std::string Server::PrepareAccount(Start start) {
  bool veteran = start == Start::Veteran;
  std::string account = veteran ? "veteran" : "newcomer";
  Player& player = OpenAccount(*this, account);
  if (player.data.IsRoleInit) return account;

  // What one feature draws for the player must not change what scripts and tests meet later.
  SeededChance chance(account);
  Arrival::RunAll(player);
  (*Command::Find("InitPlayer"))(player, {veteran ? "Rowan" : "Robin", "10001"});
  if (veteran) {
    GrowIntoVeteran(player);
    Veteran::RunAll(player);
    Arrival::RunAll(player);
  }
  return account;
}

}  // namespace Sandbox
