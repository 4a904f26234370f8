#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/scene/Component.h"

struct GamePlayerData;

// The session with the game server: begins it, keeps it through lost connections and ends it. The
// commands are found in net/commands/.
class RequestManager : public Component {
  COMPONENT(RequestManager, Component)
 public:
  // Lives on a node of its own through all scenes.
  static RequestManager& Instance();

  // Calls back once the player's state has come. If that fails, the player is told why.
  void ConnectToServer(const std::string& ip, int32_t port, const std::string& token,
                       std::function<void()> callback);
  void DisConnectServer();
  bool IsBeginning() const { return bool(onConnected); }
  bool IsReconnected() const;  // a session that is not being resumed just now

  // Runs sends one after the other, a moment apart.
  void SendLater(std::function<void()> send) { delayedQueue.push_back(std::move(send)); }

  // What the publisher's bridge reports, by name.
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void Begin(const Ptr<GamePlayerData>& player);
  void Resume();
  void EndSession(const std::string& reason);

  std::string url, roleId, sessionId;
  std::function<void()> onConnected;
  bool reconnecting = false;
  double lastAttempt = -1, lastDelayed = -1;
  std::deque<std::function<void()>> delayedQueue;
};
