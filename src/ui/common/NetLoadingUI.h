#pragma once

#include <map>
#include <string>

#include "engine/scene/Node.h"
#include "foundation/Singleton.h"

// Covers the screen while something waits for the server. Everybody who waits has an id; it stays
// as long as one of them does.
class NetLoadingUI : public Singleton<NetLoadingUI> {
 public:
  // While this one waits nobody else counts.
  static constexpr const char* kReconnect = "Reconnect";

  // After `delay` seconds, and then for `duration` at most; 0: until it is hidden.
  static void ShowLoading(const std::string& id, float delay = 0, float duration = 0);
  static void HideLoading(const std::string& id);
  static void Clear();

 private:
  friend class Singleton<NetLoadingUI>;
  NetLoadingUI() = default;

  Routine Wait(std::string id, float delay, float duration);
  void Update();

  struct Waiting {
    RoutineHandle routine;
    bool shown = false;
  };
  std::map<std::string, Waiting> ids;
  Ref<Node> overlay;
  bool isReconnect = false;
};
