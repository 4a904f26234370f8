#pragma once

#include <string>
#include <type_traits>

#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "tests/Fixture.h"

// Runs a command on the local server, past the client. Returns the reply's data as a record, or
// else as JSON. A refusal is thrown.
template <class Reply = std::string>
Reply ServeFor(Sandbox::Player& player, const std::string& command,
               const Sandbox::Words& arguments = {}) {
  const Sandbox::Command::Run* run = Sandbox::Command::Find(command);
  if (!run) throw std::invalid_argument("no handler for " + command);
  std::string json = (*run)(player, arguments);
  if constexpr (std::is_same_v<Reply, std::string>) {
    return json;
  } else {
    Reply reply{};
    EXPECT_TRUE(Json::Read(json, reply)) << command;
    return reply;
  }
}

// The same, but returns the message of the refusal, or an empty text when there is none.
inline std::string RefusalFor(Sandbox::Player& player, const std::string& command,
                              const Sandbox::Words& arguments = {}) {
  try {
    ServeFor(player, command, arguments);
    return "";
  } catch (const Sandbox::Refusal& refusal) {
    return Sandbox::Localized(refusal.what());
  }
}

// Adds both to a fixture, for its player: struct ShopTest : Serving<VeteranTest> {};
template <class Fixture>
struct Serving : Fixture {
  template <class Reply = std::string>
  Reply Serve(const std::string& command, const Sandbox::Words& arguments = {}) {
    return ServeFor<Reply>(this->PlayerOnServer(), command, arguments);
  }
  std::string RefusalOf(const std::string& command, const Sandbox::Words& arguments = {}) {
    return RefusalFor(this->PlayerOnServer(), command, arguments);
  }
};
