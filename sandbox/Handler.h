#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/json/Json.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

// Everything that a file in handlers/ registers by defining a static object.
namespace Sandbox {

// The arguments of a command, in order.
class Arguments {
 public:
  Arguments(std::string_view text, bool expected) : text(text), more(expected || !text.empty()) {}

  // A list takes all that is left.
  template <class T>
  T Next() {
    bool list = TypeOf<T>().kind == Kind::List;
    if (!more && !list) throw std::invalid_argument("too few arguments");
    size_t end = std::min(list ? text.size() : text.find(','), text.size());
    T value{};
    std::vector<std::string> problems;
    Json::Read(Json::Write(std::string(text.substr(0, end))), value, {.problems = &problems});
    if (!problems.empty()) throw std::invalid_argument("argument " + problems[0]);
    more = end < text.size();
    text.remove_prefix(std::min(end + 1, text.size()));
    return value;
  }
  void End() const {
    if (more) throw std::invalid_argument("too many arguments");
  }

 private:
  std::string_view text;
  bool more;
};

// Serves a command: Command mail("ReadMail", [](Player& player, std::string id) { ... });
// The parameters are the command's arguments, the result is the reply's data. The other packets
// are commands, too: "Chat" with room and text, and "HeartCheck".
class Command {
 public:
  using Run = std::function<std::string(Player&, std::string_view arguments)>;  // returns JSON

  template <class Handler>
  Command(const std::string& name, Handler handler) {
    Add(name, Wrap(std::function(std::move(handler))));
  }
  static const Run* Find(const std::string& name);

 private:
  static void Add(const std::string& name, Run run);

  template <class Result, class... Parameters>
  static Run Wrap(std::function<Result(Player&, Parameters...)> handler) {
    return [handler](Player& player, std::string_view text) -> std::string {
      Arguments arguments(text, sizeof...(Parameters) > 0);
      // Braces keep the order.
      std::tuple<Player&, std::decay_t<Parameters>...> all{
          player, arguments.Next<std::decay_t<Parameters>>()...};
      arguments.End();
      if constexpr (std::is_void_v<Result>) {
        std::apply(handler, all);
        return "null";
      } else {
        return Json::Write(std::apply(handler, all));
      }
    };
  }
};

// Runs whenever a player logs in, before the client gets the state: the place for what a feature
// gives a new player, and for what a new day changes.
struct Arrival {
  explicit Arrival(std::function<void(Player&)> run);
  static const std::vector<std::function<void(Player&)>>& All();
};

// Answers HTTP requests for a path with the data of an account-service reply.
class Service {
 public:
  using Run = std::function<std::string(Server&, const Visit&)>;

  template <class Handler>
  Service(const std::string& path, Handler handler) {
    Add(path, [handler](Server& server, const Visit& visit) {
      return Json::Write(handler(server, visit));
    });
  }
  static const Run* Find(const std::string& path);

 private:
  static void Add(const std::string& path, Run run);
};

}  // namespace Sandbox
