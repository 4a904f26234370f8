#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "driver/guided/Cues.h"
#include "engine/base/Time.h"

class Autopilot;
class GuidedFinger;
class Recollection;

// The guided player's way from the main screen through the screens that open, and back. What bears
// fruit is done again, and what doesn't is left alone for the rest of the visit. Fruit is an item
// that the player gets or spends, or a dot that goes out.
class Trip {
 public:
  // What began it. A dot and the quest promise that there is something to do. On the daily round
  // the player is curious and looks behind the tabs and buttons.
  enum class Cause { None, Dot, Quest, Round };

  // `dot` is the one on the main screen that the player has followed.
  Trip(Autopilot& pilot, GuidedFinger& finger, Recollection& memory, Cause cause,
       const Cues::LitDot* dot = nullptr);

  // Returns whether there was something to do.
  bool LookAtScreens();
  // A screen may open only when the server has answered.
  bool IsAwaitingScreen() const;
  // From now on the player only leaves.
  void CutShort() { end = 0; }

  void WatchForFruit();
  // The player has watched a video, and stays for its prize.
  void AwaitPrize();
  // Enters into the recollection which dots have borne fruit.
  void JudgeDots() const;

  Cause Why() const { return cause; }
  bool HasTriedDoor() const { return hasTriedDoor; }

 private:
  struct Taps {
    int count = 0;
    bool wasFruitful = true;  // the last one
  };
  // What the player remembers of an open screen.
  struct Visit {
    Ref<UIContext> screen;
    bool isWorthALook = true;
    bool isPromised = false;  // a dot or the quest has led here
    int fruitAtStart = 0, fruitAtLastTap = 0;
    double opened = 0, end = 0, lastTap = 0;
    double busyUntil = 0;  // until then it may yet show something new
    // By instance ids, because a new control may get the address of one that has gone.
    std::map<int32_t, Taps> taps = {};
    int32_t lastTapped = 0;
    int guesses = 0, scrolls = 0;
    bool hasPickedBuilding = false;
  };
  // The visits to screens of one class.
  struct Visits {
    int count = 0, fruitless = 0, fruitAtLast = -1;
  };

  Visit& VisitOf(UIContext* screen);
  void JudgeLastTap(Visit& visit) const;
  bool IsStillPromising(const Visit& visit) const;
  bool Tap(Visit& visit, Node* control, int mostTaps);
  // Taps the first such control that isn't among those `tried`, and adds it there.
  bool TapUntried(Visit& visit, bool (*isMeant)(const Node&), std::set<std::string>& tried);

  // Each of these returns whether the player has done something.
  bool TryDoor(Visit& visit);
  bool TakeOffer(Visit& visit);
  bool FollowDot(Visit& visit, int mostTaps);
  bool Choose(Visit& visit, int mostTaps);
  bool TakeInvitation(Visit& visit, int mostTaps);
  bool WatchFight(Visit& visit);
  bool PickBuilding(Visit& visit);
  bool Scroll(Visit& visit);
  bool Guess(Visit& visit);
  bool BeCurious(Visit& visit);
  bool Leave(Visit& visit);

  Autopilot& pilot;
  GuidedFinger& finger;
  Recollection& memory;
  Cause cause;
  double start = Time::Real(), end;
  int fruit = 0;
  std::map<int32_t, int64_t> items;
  bool isPromised;  // of the screen that opens next
  bool hasTriedDoor = false;
  double leftAt = -1;                       // when a way out was last tapped
  Ref<Node> firstDot, lastDot;              // they are fruit when they go out
  std::map<std::string, int> followedDots;  // the fruit before each, by the path of its control
  std::vector<Visit> visits;
  std::map<std::string_view, Visits> visitsByClass;
};
