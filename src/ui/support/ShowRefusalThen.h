#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "net/TcpNetworkClient.h"
#include "ui/common/Toast.h"

// The callback for a request that fails. The player reads the message even after leaving the
// screen; what the screen itself needs comes second:
//
//   Commands::UpgradeFairy(id, onReply, ShowRefusalThen(WhileOpen([this] { Refresh(); })));
template <class Call>
TcpNetworkClient::OnError ShowRefusalThen(Call afterwards) {
  return [afterwards = std::move(afterwards)](int32_t, const std::string& message) mutable {
    Toast::ShowToast(message);
    afterwards();
  };
}
