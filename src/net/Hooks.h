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
// Call these when a command is sent, when the server has pushed something, and when the answer has
// been used. So ui/ knows which command has brought what.
inline Hook<void(const std::string& commandId)> BeginCommand;
inline Hook<void()> FollowGains;
inline Hook<void(const std::string& commandId)> EndCommand;
// Nobody knows whether the server has carried out the command that is acting. If the player waits
// for it, he sees what it has brought once the new state is there. Should that be nothing, he reads
// what `describe` returns then.
inline Hook<void(const std::string& commandId, bool isAwaited,
                 const std::function<std::string()>& describe)>
    LoseCommand;
// Returns whether the player has seen that already, so that a late reply says nothing new.
inline Hook<bool(const std::string& commandId)> HasShownGains;
// After a refusal or a reconnect, what the screens show may differ from what the server knows.
inline Hook<void()> OutdatePages;

}  // namespace NetHooks
