#pragma once

#include <functional>
#include <string>

#include "engine/base/Hook.h"
#include "engine/base/Shared.h"

struct GamePlayerData;

// What the connection needs from the layers above it.
namespace NetHooks {

// Supplied by data/.
inline Hook<void(const Ptr<GamePlayerData>& player)> InstallPlayer;
// Called each frame from the end of a session until the player has confirmed the notice.
inline Hook<void(const std::string& reason, bool logout)> ShowSessionEnd;
inline Hook<void(bool switchAccount)> LeaveAccount;
inline Hook<int32_t()> GetOpenValley;  // the entry of the open dragon valley, or 0

// Supplied by ui/.
inline Hook<void(const std::string& requestId)> BeginWait, EndWait;
inline Hook<void()> BeginReconnectWait, EndReconnectWait, EndAllWaits;
inline Hook<void(const std::string& message)> ShowRefusal;
// What lost commands have brought. See ui/LostCommands.h.
inline Hook<void(const std::string& commandId)> BeginCommand;
inline Hook<void()> FollowGains;
inline Hook<void(const std::string& commandId)> EndCommand;
inline Hook<void(const std::string& commandId, const std::function<std::string()>& describe)>
    LoseCommand;
inline Hook<bool(const std::string& commandId)> ReplacesLateAnswer;
// After a refusal or a reconnect, what the screens show may differ from what the server knows.
inline Hook<void()> OutdateAllPages;

}  // namespace NetHooks
