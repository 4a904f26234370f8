#pragma once

#include "foundation/utils/Localize.h"
#include "net/Hooks.h"
#include "net/commands/Shop.h"

// Wraps what a command changes whose reply is an `Agreement`. A refusal by false brings no message,
// so the player is told here.
template <class Call>
auto IfAgreed(Call call) {
  return [call](Agreement answer, const auto&... arguments) {
    if (answer.isGiven) return call(arguments...);
    NetHooks::ShowRefusal(Localize("Common/failed"));
  };
}
