#pragma once

#include <functional>
#include <string>

#include "engine/base/Texts.h"
#include "ui/common/Toast.h"

namespace GuildWar {

// Handles the refusal of a claim: shows the server's message and asks for the list again, which is
// out of date when the screen has been open past midnight or the end of the event.
inline auto RefreshAfterRefusal(std::function<void()> askForList) {
  return [askForList = std::move(askForList)](int32_t, const std::string& message) {
    if (!message.empty()) Toast::ShowToast(Texts::Literal(message));
    askForList();
  };
}

}  // namespace GuildWar
