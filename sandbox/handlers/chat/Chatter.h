#pragma once

// What the rivals say, so that the rooms are never empty.
namespace Sandbox {

class Server;

// Gives a new server's rooms some past talk, and lets a rival speak now and then from here on.
void StartChatter(Server& server);

}  // namespace Sandbox
