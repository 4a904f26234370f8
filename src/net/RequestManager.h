#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Acting.h"
#include "engine/scene/Component.h"

struct GamePlayerData;

// The session with the game server: starts it, resumes it after a lost connection and ends it. The
// commands are in net/commands/.
class RequestManager : public Component {
  COMPONENT(RequestManager, Component)
 public:
  // Lives on a node of its own that survives scene loads.
  static RequestManager& Instance();

  // Calls back once the player's state has arrived. If the login fails, the player is told why.
  void ConnectToServer(const std::string& ip, int32_t port, const std::string& token,
                       std::function<void()> callback);
  void DisConnectServer();
  // Disconnects, and keeps a notice with the reason on the screen until the player confirms it.
  void EndSession(const std::string& reason, bool logout = false);
  bool IsBeginning() const { return bool(onConnected); }
  bool IsResuming() const { return reconnecting; }
  bool IsReconnected() const;  // there is a session, and it isn't being resumed
  // For when nobody knows what the server has done. It sends the player's whole state to whoever
  // resumes a session, and EVENT_NET_RECONNECT follows.
  void AskForState();

  // Queues a send. Queued sends run one after the other, a moment apart, and wait for a lost
  // connection to come back.
  void SendLater(std::function<void()> send);
  // Passes what has led to each request that is queued or under way, so that its reply can be told
  // to come too late.
  void EachCause(const std::function<void(Cause&)>& use);

  // Loads the screens' views one by one, a moment apart, so that they open faster later.
  void PreloadViewAssets();
  // Only a mini-game host asks for this report, once in a run.
  void StartOnlineReport();

  // Receives the callbacks of the publisher's bridge by name.
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnFrame() override;
  void OnDestroy() override;

 private:
  struct Ending {
    std::string reason;
    bool logout;
  };

  struct Queued {
    std::function<void()> send;
    Cause cause = Acting::Now();
  };

  void OnGameInit(const Ptr<GamePlayerData>& player);
  void TryToResume();
  void FinishResuming();
  void ShowEnding();
  void SendNextQueued();

  std::optional<Ending> ending;
  std::string url, roleId, sessionId;
  std::function<void()> onConnected;
  bool reconnecting = false, onlineReported = false;
  double lastAttempt = -1, lastDelayed = -1;
  std::deque<Queued> delayedQueue;
};
