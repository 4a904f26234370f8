#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sandbox/Faults.h"
#include "sandbox/RepeatWatch.h"
#include "sandbox/Store.h"

namespace Sandbox {

class Line;
class Listener;
class Player;
struct Visit;

// How far a prepared character has come: just created, or far along with every feature open.
enum class Start { New, Veteran };

// The account service, the game server and the files of the asset package in one, for this machine
// only. Everything in it happens in Poll.
class Server {
 public:
  static constexpr const char *kId = "1", *kName = "Vale 1";

  Server(const std::string& saveFile, std::string packageFolder);
  ~Server();

  void Poll();
  void Save();  // Poll also writes what may have changed
  int Port() const;
  std::string Address() const;  // of the account service; the files lie under "package/"
  void Fault(const std::string& order);
  // Called with every packet before it is served.
  std::function<void(const std::string& name, const std::string& arguments)> OnCommand;

  // Makes an account that has a character already. One that was prepared before is left as it is.
  // Returns its name.
  std::string PrepareAccount(Start start);
  // The player who logged in last, also after the connection has dropped; throws if nobody has.
  // Its `data` is the server's side of the client's state, and its `Add` gives items.
  Player& LoggedInPlayer();

  // For handlers.
  Player& FindPlayer(const std::string& id);  // makes one for a new id; see also FindCharacter
  // Counts by the calendar's clock, so an action is also due when days have been skipped.
  void After(double seconds, std::function<void()> action);
  // A record that belongs to no single player. It is saved. Who keeps the reference beyond the
  // command or the timer that asked calls Held, or later changes may get lost.
  template <class T>
  T& Shared(const std::string& name) {
    return store.Get<T>(name);
  }
  template <class T>
  T& Held(const std::string& name) {
    return store.Hold<T>(name);
  }
  // The same for one that is forgotten when the server ends.
  template <class T>
  T& Unsaved(const std::string& name) {
    return unsaved.Get<T>(name);
  }

  // Sends a push, as the faults in force leave it. Handlers call Player::Push.
  void SendPush(Line& line, const std::string& event, const std::string& payload);

 private:
  void Serve(const Visit& visit);
  void Serve(Line& line, const std::string& text);
  std::string RunCommand(Line& line, const std::string& name,
                         const std::vector<std::string>& arguments);
  std::string LogIn(Line& line, const std::string& packet);
  // Serves a request now, later or not at all, as the faults in force say. `serve` learns whether
  // to refuse the request or to lose the reply, and may be called after the connection has gone.
  void ServeWithFaults(Line& line, const std::string& name,
                       const std::function<void(Faults::Kind)>& serve);
  void ApplySessionFault(Line& line, Faults::Kind kind);

  void RunDueActions();
  void SaveWith(void (Store::*save)());

  Store store, unsaved{""};
  std::string packageFolder;
  Faults faults;
  RepeatWatch repeats;
  // The pushes to a connection that wait while its request is served out of order.
  std::optional<std::pair<Line*, std::vector<std::string>>> heldPushes;
  std::map<std::string, std::unique_ptr<Player>> players;
  std::vector<Player*> visitors;  // who have logged in, few of all that the world holds
  std::unique_ptr<Listener> listener;
  // By Unix milliseconds. Declared after the listener, because actions hold on to connections.
  std::multimap<int64_t, std::function<void()>> delayed;
  Player* loggedIn = nullptr;
  double savedAt;
  int64_t polledAt = 0;         // Unix seconds
  bool hasUnsavedNews = false;  // a client has been told something since then
};

}  // namespace Sandbox
