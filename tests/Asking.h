#pragma once

#include <optional>
#include <string>

#include "tests/Fixture.h"

// Adds Ask to a fixture: struct EventsTest : Asking<VeteranTest> {};
template <class Fixture>
struct Asking : Fixture {
  // Sends a command through the client. Returns the server's refusal, or an empty text.
  template <class Command, class... Values>
  std::string Ask(const Command& command, Values... values) {
    std::optional<std::string> answer;
    command(
        values..., [&] { answer = ""; },
        [&](int32_t, const std::string& message) { answer = message; });
    EXPECT_TRUE(this->PassUntil([&] { return answer.has_value(); }));
    return answer.value_or("no answer");
  }
};
