#pragma once

#include <string>

namespace Commands {

// The message comes back as a push, to its sender too. Room "0" is the world's, others are named by
// their guild.
void SendChatMessage(const std::string& roomId, const std::string& content);

inline void SendWorldChatMessage(const std::string& content) { SendChatMessage("0", content); }

}  // namespace Commands
