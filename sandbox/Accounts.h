#pragma once

#include <string>

namespace Sandbox {

class Player;
class Server;
struct Credentials;

// The player whom a login or reconnect packet speaks for; refuses any other.
Player& LogIn(Server& server, const std::string& packet);
// The player of an account, which is made if the name is new. Refuses a wrong password.
Player& OpenAccount(Server& server, const Credentials& credentials);

}  // namespace Sandbox
