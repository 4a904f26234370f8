#pragma once

#include <string>
#include <vector>

namespace Sandbox {

class Player;
class Server;

// The client reads a player's server from the first five characters of the role id, and takes only
// a longer id for a role's.
std::string RoleIdOn(const std::string& serverId, const std::string& number);

// Returns the player that a login or reconnect packet identifies, or refuses the packet.
Player& LogIn(Server& server, const std::string& packet);
// The player of an account, which is made if the name is new.
Player& OpenAccount(Server& server, const std::string& name);
// The players of all accounts that have a character, whether online or not.
std::vector<Player*> PlayersWithCharacters(Server& server);

}  // namespace Sandbox
