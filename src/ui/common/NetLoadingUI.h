#pragma once

#include <map>
#include <string>

#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "foundation/Singleton.h"

// Covers the screen while something waits for the server. Each wait has an id, and the overlay
// stays as long as one of them lasts. After a limited time a small hourglass, which lets touches
// through, takes its place. A wait that begins in a button's tap handler also keeps that
// button down and deaf until it ends, so that no request is sent twice.
class NetLoadingUI : public Singleton<NetLoadingUI> {
 public:
  // During this wait the others bring no overlay.
  static constexpr const char* kReconnect = "Reconnect";

  // The overlay comes after `delay` seconds and stays for `duration` at most; 0 is no limit. The
  // button is held, and the small hourglass shown, until HideLoading.
  static void ShowLoading(const std::string& id, float delay = 0, float duration = 0);
  static void HideLoading(const std::string& id);
  static void Clear();
  static bool IsWaiting() { return !Instance().ids.empty(); }

 private:
  friend class Singleton<NetLoadingUI>;
  NetLoadingUI() = default;

  struct Waiting {
    RoutineHandle routine;
    Ref<Button> button;
    bool shown = false, isLong = false;
  };

  Routine ShowAfter(std::string id, float delay, float duration);
  void HideOthers();
  void EndWait(std::string id);
  void UpdateOverlay();
  void ShowIf(bool wanted, Ref<Node>& shown, const char* view);

  std::map<std::string, Waiting> ids;
  Ref<Node> overlay, sign;
  bool isReconnect = false;
};
