#pragma once

#include <fmt/format.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/json/Json.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

// Everything that a file in handlers/ registers by defining a static object.
namespace Sandbox {

using Words = std::vector<std::string>;

// The arguments of a command, read in order.
class Arguments {
 public:
  Arguments(Words all, size_t parameters) : words(std::move(all)), left(parameters) {
    if (words.empty() && left) words.push_back("");
  }

  // A list takes all remaining arguments. So does a last text, because it may hold commas.
  template <class T>
  T Next() {
    auto first = words.begin() + next;
    next = TypeOf<T>().kind == Kind::List ? words.size() : next + 1;
    if (next > words.size()) throw std::invalid_argument("too few arguments");
    if (--left == 0 && TypeOf<T>().kind == Kind::String) next = words.size();
    T value{};
    Words problems;
    std::string text = fmt::format("{}", fmt::join(first, words.begin() + next, ","));
    Json::Read(Json::Write(text), value, {.problems = &problems});
    if (!problems.empty()) throw std::invalid_argument("argument " + problems[0]);
    return value;
  }
  void RequireEnd() const {
    if (next < words.size()) throw std::invalid_argument("too many arguments");
  }

 private:
  Words words;
  size_t left, next = 0;
};

// Serves a command: Command mail("ReadMail", [](Player& player, std::string id) { ... });
// The parameters are the command's arguments, the result is the reply's data. The other packets
// are commands, too: "Chat" with room and text, and "HeartCheck".
class Command {
 public:
  using Run = std::function<std::string(Player&, const Words& arguments)>;  // returns JSON

  template <class Handler>
  Command(const std::string& name, Handler handler) {
    Add(name, Wrap(std::function(std::move(handler))));
  }
  static const Run* Find(const std::string& name);

 private:
  static void Add(const std::string& name, Run run);

  template <class Result, class... Parameters>
  static Run Wrap(std::function<Result(Player&, Parameters...)> handler) {
    return [handler](Player& player, const Words& words) -> std::string {
      Arguments arguments(words, sizeof...(Parameters));
      // Braces make the arguments be read from left to right.
      std::tuple<Player&, std::decay_t<Parameters>...> all{
          player, arguments.Next<std::decay_t<Parameters>>()...};
      arguments.RequireEnd();
      if constexpr (std::is_void_v<Result>) {
        std::apply(handler, all);
        return "null";
      } else {
        return Json::Write(std::apply(handler, all));
      }
    };
  }
};

// Runs whenever a player logs in or has made a character, before the client gets the state: the
// place for what a feature gives a new player.
struct Arrival {
  explicit Arrival(std::function<void(Player&)> run);
  static void RunAll(Player& player);
};

// Runs once on each day that a character is played: at midnight while the player is online, and
// otherwise after the arrivals of the day's first login. Days without a login are left out. A day
// that comes back after a wrong date brings only the arrivals again.
struct NewDay {
  explicit NewDay(std::function<void(Player&)> run);
  static void RunIfDue(Player& player);
  static int64_t LastRun(Player& player);  // the day's number, 0 for none
};

// Runs before the whole state is sent: the place to update the seconds left that it holds, because
// the client counts them from when it gets them.
struct StateRefresh {
  explicit StateRefresh(std::function<void(Player&)> run);
  static void RunAll(Player& player);
};

// A feature's share of the veteran, a player far along who has everything. It runs once, on a
// character that has been through the arrivals, with the level below, the rank and forge level that
// go with it, and plenty of every item. Shares run in no particular order.
struct Veteran {
  static constexpr int32_t kLevel = 72, kDays = 45;

  explicit Veteran(std::function<void(Player&)> run);
  static void RunAll(Player& player);
};

// Answers HTTP requests for a path with the data of an account-service reply, or with the bare
// record where it stands in for another service.
class Service {
 public:
  enum class Form { Enveloped, Bare };
  struct Run {
    std::function<std::string(Server&, const Visit&)> makeData;
    Form form;
  };

  template <class Handler>
  Service(const std::string& path, Handler handler, Form form = Form::Enveloped) {
    auto makeData = [handler](Server& server, const Visit& visit) {
      return Json::Write(handler(server, visit));
    };
    Add(path, {makeData, form});
  }
  static const Run* Find(const std::string& path);

 private:
  static void Add(const std::string& path, Run run);
};

}  // namespace Sandbox
