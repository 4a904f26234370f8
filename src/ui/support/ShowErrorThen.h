#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/common/Toast.h"

// Handles the failure of a request that an earlier one may have made pointless: if a reply was
// lost, the server has carried its request out and refuses it the next time. So the player reads
// the server's message, and the screen asks for the present state:
//
//   Commands::GetUnionTaskReward(onGain, WhileOpen(ShowErrorThen([this] { Load(); })));
inline auto ShowErrorThen(std::function<void()> reload) {
  return [reload = std::move(reload)](int32_t /*code*/, const std::string& message) {
    if (!message.empty()) Toast::ShowToast(message);
    reload();
  };
}
