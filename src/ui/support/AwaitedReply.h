#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "net/TcpNetworkClient.h"
#include "ui/common/Toast.h"

// Lets a routine wait for the end of a request:
//
//   AwaitedReply<Ptr<BattleData>> reply;
//   Commands::ChallengeDungeonTower(id, reply.OnData(), reply.OnError());
//   co_await reply.Ended();
template <class Data>
class AwaitedReply {
 public:
  auto OnData() const {
    return [state = state](const Data& data) { state->data = data; };
  }
  // Shows the server's message.
  auto OnError() const {
    return [state = state](int32_t code, const std::string& message) {
      if (!message.empty()) Toast::ShowToast(message);
      // Code 0 reaches every pending request, whose own reply may still follow.
      if (code != 0) state->error = code;
    };
  }

  // Ends with the reply, a refusal or a timeout.
  Routine Ended(double timeout = kTimeoutSeconds) const {
    double deadline = Time::Game() + timeout;
    while (!state->data && !state->error && Time::Game() < deadline) co_await NextFrame();
  }
  bool Succeeded() const { return state->data.has_value(); }
  // After any other failure the server may have carried the request out.
  bool WasRefused() const {
    return state->error && *state->error != TcpNetworkClient::kUnreadableReply;
  }
  // Empty unless the request has succeeded.
  Data Value() const { return state->data.value_or(Data()); }

 private:
  static constexpr double kTimeoutSeconds = 10;

  struct State {
    std::optional<Data> data;
    std::optional<int32_t> error;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};
