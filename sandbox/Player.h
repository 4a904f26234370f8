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

  // What a feature keeps about the player for itself.
  template <class T>
  T& Own(const std::string& name) {
    return server.Shared<T>(name + " " + id);
  }

  // Tells the client, if it is there.
  template <class T>
  void Push(const std::string& event, const T& payload) {
    PushText(event, Json::Write(payload));
  }
  void PushText(const std::string& event, const std::string& payload);
  void PushAll();  // the whole state

  int64_t Count(int32_t prop) const;
  // Takes what is negative; refuses if there isn't enough.
  void Add(int32_t prop, int64_t count);
};

}  // namespace Sandbox
