#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sandbox/Faults.h"
#include "sandbox/Store.h"

namespace Sandbox {

class Line;
class Listener;
class Player;
struct Visit;

// The account service, the game server and the files of the asset package in one, for this machine
// only. Everything in it happens in Poll.
class Server {
 public:
  static constexpr const char *kId = "1", *kName = "Valley 1";

  Server(const std::string& saveFile, std::string packageFolder);
  ~Server();

  void Poll();
  int Port() const;
  std::string Address() const;  // of the account service; "package/" after it has the files
  void Fault(const std::string& order);
  // Hears of every packet, before it is served.
  std::function<void(const std::string& name, const std::string& arguments)> OnCommand;

  // For handlers.
  Player& FindPlayer(const std::string& id);  // made when new
  void After(double seconds, std::function<void()> action);
  // What a feature keeps for all players.
  template <class T>
  T& Shared(const std::string& name) {
    return store.Get<T>(name);
  }

 private:
  void Serve(const Visit& visit);
  void Serve(Line& line, const std::string& text);
  std::string Run(Line& line, const std::string& name, const std::vector<std::string>& arguments);
  std::string LogIn(Line& line, const std::string& packet);
  // Does one of the three: as the faults in force want it, `serve` perhaps later, or none.
  void Meet(const std::string& name, std::function<void()> serve, std::function<void()> refuse,
            std::function<void()> hangUp);

  struct Delayed {
    double time;
    std::function<void()> action;
  };
  Store store;
  std::string packageFolder;
  Faults faults;
  std::map<std::string, std::unique_ptr<Player>> players;
  std::unique_ptr<Listener> listener;
  std::vector<Delayed> delayed;  // holds answers, which end before their connections
  double savedAt;
};

}  // namespace Sandbox
