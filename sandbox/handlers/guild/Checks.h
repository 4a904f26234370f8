#pragma once

#include <cstdint>
#include <string>

// What founding a guild and changing it both refuse.
namespace Sandbox {

class Server;

void CheckGuildName(Server& server, const std::string& name);
void CheckGuildText(const std::string& text, size_t longest);
void CheckGuildFlag(int32_t logo);
void CheckJoinSettings(int32_t minLevel, int32_t isAutoJoin);

}  // namespace Sandbox
