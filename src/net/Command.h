#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Reflect.h"
#include "net/TcpNetworkClient.h"

// What the server is asked to do. The files in commands/ have a row for each command:
//
//   COMMAND(Ptr<TalentDetail>, UpgradeTalent, (int32_t id))
//
// is what comes back (void: nothing worth reading), the name, and what the server needs to know. A
// screen then writes
//
//   Commands::UpgradeTalent(id, WhileOpen([this](const Ptr<TalentDetail>& talent) { ... }));
//
// A second function may take a refusal; without it the player reads the server's message.

struct CommandOptions {
  const char* cmd = nullptr;    // its name on the wire, when that is another one
  const char* cmdV2 = nullptr;  // the same in the second dragon valley
  const char* fixed = "";       // arguments that are always the same; they come last
  const char* event = "GameMain";
  bool overlay = true;  // the player sees that it takes long
  bool queued = false;  // takes its turn, where many are sent at once
};

class CommandRow {
 public:
  const char* const method;
  const CommandOptions options;
  const std::vector<const TypeInfo*> parameters;

  CommandRow(const char* method, const CommandOptions& options,
             std::initializer_list<const TypeInfo*> parameters);
  static const std::vector<const CommandRow*>& All();

 protected:
  // Where a command's OnSuccess is kept. It isn't a member, because it is registered from another
  // source, possibly before the command is constructed.
  static std::shared_ptr<void>& EffectOf(const void* command);
  void Send(const void* const* arguments, std::function<void(const std::string& frame)> onReply,
            TcpNetworkClient::OnError onError) const;
};

struct Nothing {};

// Takes the data of a reply, or only learns that it came.
template <class Data>
class OnReply : public std::function<void(const Data&)> {
 public:
  using Base = std::function<void(const Data&)>;
  OnReply() = default;
  template <std::invocable<const Data&> Call>
  OnReply(Call call) : Base(std::move(call)) {}
  template <std::invocable Call>
  requires(!std::invocable<Call, const Data&>) OnReply(Call call)
      : Base([call = std::move(call)](const Data&) mutable { call(); }) {}
};

template <class Signature>
class Command;

template <class Reply, class... Parameters>
class Command<Reply(Parameters...)> : public CommandRow {
  using Data = std::conditional_t<std::is_void_v<Reply>, Nothing, Reply>;
  using OnError = TcpNetworkClient::OnError;

 public:
  Command(const char* method, const CommandOptions& options)
      : CommandRow(method, options, {&TypeOf<Parameters>()...}), send(SendTyped) {}

  void operator()(Parameters... arguments, OnReply<Data> onReply = {}, OnError onError = {}) const {
    send(*this, arguments..., std::move(onReply), std::move(onError));
  }

 private:
  friend struct OnSuccess;
  using Effect = std::function<void(const Data&, const Parameters&...)>;

  static void SendTyped(const Command& command, const Parameters&... arguments,
                        OnReply<Data> onReply, OnError onError) {
    const void* const all[] = {&arguments..., nullptr};
    auto receive = [=, &command](const std::string& frame) {
      Data data{};
      if constexpr (!std::is_void_v<Reply>) data = TcpNetworkClient::DataOf<Reply>(frame);
      if (auto* effect = static_cast<Effect*>(EffectOf(&command).get()))
        (*effect)(data, arguments...);
      if (onReply) onReply(data);
    };
    command.Send(all, std::move(receive), std::move(onError));
  }

  // Called through a pointer: so the reading of records is compiled with the row, not with each of
  // its callers.
  void (*const send)(const Command&, const Parameters&..., OnReply<Data>, OnError);
};

// What a successful command changes in the player's state. It runs before the caller's callback,
// and stands in data/replies/:
//
//   const OnSuccess buyTimes(BuyWorldBossTimes, [](int32_t count) { ... });
//
// It takes the data of the reply, if any, and the arguments of the call.
struct OnSuccess {
  template <class Reply, class... Parameters, class Call>
  OnSuccess(const Command<Reply(Parameters...)>& command, Call call) {
    using Row = Command<Reply(Parameters...)>;
    typename Row::Effect effect;
    if constexpr (std::is_void_v<Reply>) {
      effect = [call](Nothing, const Parameters&... arguments) { call(arguments...); };
    } else {
      effect = call;
    }
    Row::EffectOf(&command) = std::make_shared<typename Row::Effect>(std::move(effect));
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
