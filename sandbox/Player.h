#pragma once

#include <string>

#include "engine/json/Json.h"
#include "sandbox/Server.h"
#include "sandbox/wire/Listener.h"

struct GamePlayerData;

namespace Sandbox {

class Player {
 public:
  Server& server;
  const std::string id;
  GamePlayerData& data;  // what the client sees of the player
  Ref<Line> line;        // absent while offline

  Player(Server& server, std::string id);
  void ResetData();  // to that of an account without a character

  // A feature's own record about this player. It is saved, and the client doesn't get it.
  template <class T>
  T& Own(const std::string& name) {
    return server.Shared<T>(name + " " + id);
  }

  // Sends an event to the client; does nothing while the player is offline.
  template <class T>
  void Push(const std::string& event, const T& payload) {
    PushText(event, Json::Write(payload));
  }
  void PushText(const std::string& event, const std::string& payload);
  void PushAll();  // the whole state
  std::string WholeState();

  int64_t Count(int32_t prop) const;
  // Grants one item, or with a negative count pays it. world/Items.h does both for lists.
  void Add(int32_t prop, int64_t count);
};

}  // namespace Sandbox
