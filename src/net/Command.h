#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Reflect.h"
#include "net/Asker.h"
#include "net/TcpNetworkClient.h"

// A request to the game server. The files in commands/ have a row for each command:
//
//   COMMAND(Ptr<TalentDetail>, UpgradeTalent, (int32_t id))
//
// gives the type of the reply's data (void if it isn't read), the name and the arguments. A screen
// then writes
//
//   Commands::UpgradeTalent(id, WhileOpen([this](const Ptr<TalentDetail>& talent) { ... }));
//
// A row that changes nothing on the server is a QUERY. After a COMMAND without a readable answer
// nobody knows what the server did, so the client asks for the player's whole state.
//
// A server may leave the data out, so the record may be absent. A second callback may handle a
// refusal or an unreadable reply; without one, the server's message is shown as a toast.

struct CommandOptions {
  const char* cmd = nullptr;    // the name on the wire, if it differs from the row's
  const char* cmdV2 = nullptr;  // the name on the wire while the second dragon valley is open
  const char* fixed = "";       // constant arguments, sent after the others
  const char* event = "GameMain";
  bool overlay = true;         // false: always sent as a poll
  bool queued = false;         // goes through RequestManager::SendLater
  bool ownErrorsOnly = false;  // see TcpNetworkClient::Handlers
  bool isSeen = false;         // what it has done shows by itself, also after a lost reply
  bool isQuery = false;        // set by QUERY
};

class CommandRow {
 public:
  const char* const method;
  const CommandOptions options;
  const std::vector<const TypeInfo*> parameters;

  CommandRow(const char* method, const CommandOptions& options,
             std::initializer_list<const TypeInfo*> parameters);
  static const std::vector<const CommandRow*>& All();
  // Sends it with a value for each of `parameters`, for code that doesn't know the row.
  virtual void SendValues(const void* const* arguments) const = 0;

 protected:
  ~CommandRow() = default;
  // Where a command's OnSuccess is kept. It isn't a member, because it is registered from another
  // source, possibly before the command is constructed.
  static std::shared_ptr<void>& EffectOf(const void* command);
  // `onReply` returns whether it could read the frame.
  void Send(const void* const* arguments, std::function<bool(const std::string& frame)> onReply,
            TcpNetworkClient::OnError onError, std::function<std::string()> describeLoss) const;
};

// Call this for a new connection, on which no poll waits for its answer.
void ForgetOpenQueries();

struct NoReplyData {};

// A callback for a reply. It may take the reply's data, or no parameter.
template <class Data>
class OnReply : public std::function<void(const Data&)> {
 public:
  using Base = std::function<void(const Data&)>;
  // After a lost reply the player sees what the command has brought. If that is nothing, he reads
  // what this returns once the new state is there, in place of a general warning.
  std::function<std::string()> describeLoss;

  OnReply() = default;
  template <std::invocable<const Data&> Call>
  OnReply(Call call) : Base(std::move(call)) {}
  template <std::invocable Call>
    requires(!std::invocable<Call, const Data&>)
  OnReply(Call call) : Base([call = std::move(call)](const Data&) mutable { call(); }) {}
};

template <class Signature>
class Command;

template <class Reply, class... Parameters>
class Command<Reply(Parameters...)> : public CommandRow {
  using Data = std::conditional_t<std::is_void_v<Reply>, NoReplyData, Reply>;
  using OnError = TcpNetworkClient::OnError;

 public:
  Command(const char* method, const CommandOptions& options)
      : CommandRow(method, options, {&TypeOf<Parameters>()...}), send(SendTyped) {}

  void operator()(Parameters... arguments, OnReply<Data> onReply = {}, OnError onError = {}) const {
    send(*this, arguments..., std::move(onReply), std::move(onError));
  }
  void SendValues(const void* const* arguments) const override {
    [&]<size_t... place>(std::index_sequence<place...>) {
      (*this)(*static_cast<const Parameters*>(arguments[place])...);
    }(std::index_sequence_for<Parameters...>());
  }

 private:
  friend struct OnSuccess;
  using SuccessHandler = std::function<void(const Data&, const Parameters&...)>;
  using Effect = std::function<SuccessHandler()>;  // called when the command is sent

  static void SendTyped(const Command& command, const Parameters&... arguments,
                        OnReply<Data> onReply, OnError onError) {
    const void* const all[] = {&arguments..., nullptr};
    auto* effect = static_cast<Effect*>(EffectOf(&command).get());
    auto change = effect ? (*effect)() : SuccessHandler();
    auto receive = [=](const std::string& frame) {
      Data data{};
      if constexpr (!std::is_void_v<Reply>) {
        if (!TcpNetworkClient::ReadData(frame, data)) return false;
      }
      if (change) change(data, arguments...);
      if (onReply) onReply(data);
      return true;
    };
    command.Send(all, std::move(receive), std::move(onError), onReply.describeLoss);
  }

  // Called through a pointer, so that the code that reads the reply is compiled once, with the row.
  void (*const send)(const Command&, const Parameters&..., OnReply<Data>, OnError);
};

// What a successful command changes in the player's state. It runs before the caller's callback,
// and stands in data/replies/:
//
//   const OnSuccess buyTimes(BuyWorldBossTimes, [](int32_t count) { ... });
//
// It takes the reply's data, unless that is void, and the arguments of the call. When the data
// should be a record and is absent, it is skipped, unless an absent one means that there is none
// now.
struct OnSuccess {
  enum Absent { Skipped, Stored };

  template <class Reply, class... Parameters, class Call>
  OnSuccess(const Command<Reply(Parameters...)>& command, Call call, Absent absent = Skipped) {
    Store(command, [change = Handler(command, call, absent)] { return change; });
  }

  // For a change that depends on the state as the command was sent. `remember` is called then, and
  // what it returns is the first argument of `call`.
  template <class Reply, class... Parameters, std::invocable Remember, class Call>
  OnSuccess(const Command<Reply(Parameters...)>& command, Remember remember, Call call) {
    Store(command, [=, &command] {
      auto change = [call, sent = remember()](const auto&... reply) { call(sent, reply...); };
      return Handler(command, change, Skipped);
    });
  }

 private:
  template <class Row>
  static void Store(const Row& command, typename Row::Effect effect) {
    Row::EffectOf(&command) = std::make_shared<typename Row::Effect>(std::move(effect));
  }

  template <class Reply, class... Parameters, class Call>
  static auto Handler(const Command<Reply(Parameters...)>&, Call call, Absent absent) {
    typename Command<Reply(Parameters...)>::SuccessHandler handler;
    if constexpr (std::is_void_v<Reply>) {
      handler = [call](NoReplyData, const Parameters&... arguments) { call(arguments...); };
    } else if constexpr (std::derived_from<Reply, AnyPtr>) {
      handler = [call, absent](const Reply& data, const Parameters&... arguments) {
        if (data || absent == Stored) call(data, arguments...);
      };
    } else {
      handler = call;
    }
    return handler;
  }
};

// A row is defined in the one file that sets COMMANDS_DEFINED_HERE before it includes anything.
#ifdef COMMANDS_DEFINED_HERE
#define COMMAND(Reply, Name, Parameters, ...)  \
  extern const Command<Reply Parameters> Name; \
  const Command<Reply Parameters> Name(#Name, {__VA_ARGS__});
#else
#define COMMAND(Reply, Name, Parameters, ...) extern const Command<Reply Parameters> Name;
#endif
#define QUERY(Reply, Name, Parameters, ...) \
  COMMAND(Reply, Name, Parameters, __VA_ARGS__ __VA_OPT__(, ).isQuery = true)
