/*
 * Declares player creation, the keep-alive and the login.
 */
#pragma once

#include "net/Command.h"

struct AccountData;

namespace Commands {

COMMAND(std::string, InitPlayer, (std::string name, int32_t roleType))

// Keeps the session alive.
void HeartBeat();
// onReply runs only after the reply has been read successfully.
void Login(const std::string& account, const std::string& password, const std::string& serverId,
           std::function<void(const Ptr<AccountData>&)> onReply);

}  // namespace Commands
