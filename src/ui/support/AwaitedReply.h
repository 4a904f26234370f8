#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Acting.h"
#include "engine/scene/Routine.h"
#include "net/Command.h"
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
    return [state = state](const Data& data) {
      state->data = data;
      state->cause = Acting::Now();
    };
  }
  // Shows the server's message, or calls `tell` instead.
  auto OnError(TcpNetworkClient::OnError tell = {}) const {
    return [state = state, tell = std::move(tell)](int32_t code, const std::string& message) {
      tell ? tell(code, message) : Toast::ShowToast(message);
      // Code 0 reaches every pending request, whose own reply may still follow.
      if (code != 0) state->error = code;
    };
  }

  // Ends with the reply, a refusal, or when the request is given up.
  Routine Ended() const {
    while (!state->data && !state->error) co_await NextFrame();
  }
  bool Succeeded() const { return state->data.has_value(); }
  // For what the reply opens once the screen that has asked may be closed.
  const Cause& Why() const { return state->cause; }
  // After any other failure the server may have carried the request out.
  bool WasRefused() const { return state->error && TcpNetworkClient::IsRefusal(*state->error); }
  // Empty unless the request has succeeded.
  Data Value() const { return state->data.value_or(Data()); }

 private:
  struct State {
    std::optional<Data> data;
    std::optional<int32_t> error;
    Cause cause;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};

// Repeats a query until it brings a record. Only the first time is the player's: the others are
// polls, each later than the one before.
template <class Record>
Routine AskUntilAnswered(const Command<Ptr<Record>()>& query,
                         std::type_identity_t<std::function<void(const Ptr<Record>&)>> use = {}) {
  constexpr float kFirstPause = 4, kLongestPause = 60;
  for (float pause = kFirstPause;; pause = std::min(pause * 2, kLongestPause)) {
    AwaitedReply<Ptr<Record>> reply;
    {
      AskedBy scope(pause > kFirstPause ? Asker::Poll : Asker::Player);
      query(reply.OnData(), reply.OnError());
    }
    co_await reply.Ended();
    if (reply.Value()) {
      if (use) use(reply.Value());
      co_return;
    }
    co_await Seconds(pause);
  }
}
