#pragma once

#include <string>

#include "net/TcpNetworkClient.h"

namespace Commands {

// The message comes back as a push, to its sender too. Room "0" is the world's, others are named by
// their guild. It waits for a connection that is away, but is never repeated, or all would read it
// twice.
void SendChatMessage(const std::string& roomId, const std::string& content,
                     TcpNetworkClient::OnError onError = {});

inline void SendWorldChatMessage(const std::string& content,
                                 TcpNetworkClient::OnError onError = {}) {
  SendChatMessage("0", content, std::move(onError));
}

}  // namespace Commands
