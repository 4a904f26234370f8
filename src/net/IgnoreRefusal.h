#pragma once

#include <cstdint>
#include <string>

struct RefusalIgnored {
  void operator()(int32_t /*code*/, const std::string& /*message*/) const {}
};

// Takes the refusal of a command that the player didn't ask for, such as a poll. Neither the
// server's message nor the wait overlay is shown.
inline constexpr RefusalIgnored IgnoreRefusal;
