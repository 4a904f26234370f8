#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"

class Autopilot;
class GuidedFinger;
class Recollection;
class UIContext;

// The guided player's way from the main screen through the screens that open, and back. What bears
// fruit is done again, and what doesn't is left alone for the rest of the trip.
class Trip {
 public:
  // What began it. A dot or the quest promise that there is something to do; on the daily round
  // the player looks behind each tab and each button of a menu.
  enum class Cause { None, Dot, Quest, Round };

  Trip(Autopilot& pilot, GuidedFinger& finger, Recollection& memory, Cause cause, Node* dot);

  // Returns whether there was something to do.
  bool LookAtScreens();
  // A screen may open only when the server has answered.
  bool IsAwaitingScreen() const;

  // From now on the player only leaves.
  void CutShort() { end = 0; }

  // Fruit is a dot on the way that has gone out, or whatever the caller counts.
  void WatchDots();
  void CountFruit() { ++fruit; }
  // Enters into the recollection how the dots of the screens have turned out.
  void JudgeDots();

  Cause Why() const { return cause; }
  bool IsFruitful() const { return fruit > 0; }
  bool HasTriedDoor() const { return hasTriedDoor; }

 private:
  struct Taps {
    int count = 0;
    bool wasFruitful = true;  // the last one
  };
  // What the player remembers of an open screen.
  struct Visit {
    Ref<UIContext> screen;
    bool isWorthALook;
    bool isPromised;  // a dot or the quest has led here
    int fruitAtStart;
    double opened, end;
    double busyUntil;  // until then it may yet show something new
    double lastTap;
    // By instance ids, because a new control may get the address of one that has gone.
    std::map<int32_t, Taps> taps = {};
    int32_t lastTapped = 0;
    int fruitAtLastTap = 0, guesses = 0, scrolls = 0;
    bool hasPickedBuilding = false;
  };
  // The visits to screens of one class.
  struct Visits {
    int count = 0, fruitless = 0, fruitAtLast = -1;
  };

  Visit& VisitOf(UIContext* screen);
  // Each of these returns whether the player has done something.
  bool IsWatchingFight(Visit& visit);
  bool TapInScreen(Visit& visit, Node* control, int mostTaps);
  bool FollowDot(Visit& visit, int mostTaps);
  bool TakeInvitation(Visit& visit, int mostTaps);
  bool Choose(Visit& visit, int mostTaps);
  bool PickBuilding(Visit& visit);
  bool Scroll(Visit& visit);
  bool TakeOffer(Visit& visit);
  bool TryDoor(Visit& visit);
  bool TryTab(Visit& visit);
  bool Guess(Visit& visit);
  bool Leave(Visit& visit);

  Autopilot& pilot;
  GuidedFinger& finger;
  Recollection& memory;
  Cause cause;
  double start = Time::Real(), end;
  int fruit = 0;
  bool isPromised;  // of the screen that opens next
  std::optional<Ref<Node>> firstDot, lastDot;
  bool hasTriedDoor = false;
  std::vector<Visit> visits;
  std::map<std::string, int> followedDots;  // the fruit before each, by the path of its control
  std::map<std::string_view, Visits> visitsByClass;
};
