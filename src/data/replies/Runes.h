#pragma once

#include "net/Command.h"

namespace Commands {

// Takes an inscription out of the socket `index` of a rune. Only its id is sent.
void UnsetupInscript(int32_t symbolId, const std::string& inscriptId, int32_t index,
                     std::function<void()> onDone = {}, TcpNetworkClient::OnError onError = {});

}  // namespace Commands
