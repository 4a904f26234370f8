#pragma once

#include <cstdint>
#include <string>

// Takes the refusal of a command that the player didn't ask for, such as a poll, so that the
// server's message isn't shown.
inline void IgnoreRefusal(int32_t /*code*/, const std::string& /*message*/) {}
