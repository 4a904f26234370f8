#pragma once

#include <string>

namespace Sandbox {

class Player;
class Server;

// The player whom a login or reconnect packet speaks for; refuses any other.
Player& LogIn(Server& server, const std::string& packet);

}  // namespace Sandbox
