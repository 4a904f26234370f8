/*
 * Registers the handlers through which the network layer reaches the player's state. The
 * sessionHooks table binds each hook to its function when the program starts.
 */
#include "data/DataManager.h"
#include "data/Hooks.h"
#include "net/Hooks.h"
#include "records/Player.h"

// What the connection asks of the player's state.

namespace {

void InstallPlayer(const Ptr<GamePlayerData>& player) { DataManager::Instance().Init(player); }

void ShowSessionEnd(const std::string& reason, bool logout) {
  // The state is dropped when the notice runs this function, not before. Without a logout no flag
  // is passed.
  DataHooks::ShowNotice(
      reason, [logout] { DataManager::ChangeServer(logout ? &SessionFlags::IsLogout : nullptr); });
}

void LeaveAccount(bool switchAccount) {
  DataManager::ChangeServer(switchAccount ? &SessionFlags::IsSwitch : &SessionFlags::IsLogout);
}

int32_t GetOpenValley() {
  auto& player = DataManager::Instance().ServerData;
  // 0 also stands for a player or game data that isn't there yet.
  return player && player->GameData ? player->GameData->IdActivityClick : 0;
}

const OnHook sessionHooks[] = {
    {NetHooks::InstallPlayer, InstallPlayer},
    {NetHooks::ShowSessionEnd, ShowSessionEnd},
    {NetHooks::LeaveAccount, LeaveAccount},
    {NetHooks::GetOpenValley, GetOpenValley},
};

}  // namespace
