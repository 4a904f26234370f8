#pragma once

#include "engine/base/Math.h"

class Node;
struct Cause;

// Tells a touch that the player means from one that only hits what has come below his finger.
//
// What has come by itself takes no touch until it has been in sight for 0.4 s. Otherwise an aimed
// touch, where no finger has been for 0.77 s, presses whatever is there. A finger that taps on at
// one place presses
//
//   the button that it has pressed there last  at once
//   whatever is there, after a tap elsewhere   at once
//   what the last tap has changed there        0.32 s after that tap
//   what has come by itself                    with its second touch on that, after a pause of
//                                              0.32 s, or else 0.48 s after the first
//
// Some of what the last tap has changed takes only an aimed touch: the dimmed screen around a
// window that it has opened, all that lies below a lost fight, and a way further after one back,
// once the finger has gone so three times, or once to somewhere new.
//
// What needs calm takes only an aimed touch, too, and that 0.32 s after any other. Where a finger
// has only been ignored, it still aims. What the player has just pressed he may press again without
// aiming, also in the next row, unless it answers a question.
class StrayTaps {
 public:
  enum class Touch {
    Meant,
    // Taps on, and doesn't just repeat a tap that was meant: it presses what is there, but the
    // player can't have read what that costs.
    Blind,
    Ignored,  // presses nothing
  };
  // Call this when a finger goes down. `hit` is the topmost node there, and `control` what a tap
  // would click, if anything. `time` is that of the touch, in the clock of Time::Real().
  static Touch Begin(Vec2 place, double time, const Node* hit, Node* control);
  // Returns what such a touch would be.
  static Touch Judge(Vec2 place, double time, const Node* hit, Node* control);
  // Call this when a finger goes up that has pressed this control, or has neither pressed nor
  // dragged anything. `touch` is what it was when it began.
  static void End(Vec2 place, double began, double ended, Node* control, Touch touch);
  // Returns whether a finger that taps on is ignored on this part of the screen.
  static bool IsTooNew(const Node& part);
  // When the player last touched the screen, and whether he aimed.
  static double LastTouch();
  static bool WasAimed();

  // The place of all keys. What they would press is known only when they do.
  static constexpr Vec2 kKeyPlace{-1000, -1000};
  // How far a finger that taps on strays at the most: eight millimetres on a phone.
  static constexpr float kTremble = 130;

  // Returns whether the player still expects what comes of this. After a fight, say, or a long
  // wait, he no longer does.
  static bool IsExpected(const Cause& cause);
  // How long he needs to notice what has come by itself.
  static constexpr double kReadingTime = 0.4;
  // Keeps touches from what has appeared until it has been in sight for so long.
  static void HoldOff(Node* node, double readingTime = kReadingTime);
  // The controls there do something else now, so that a finger which taps on has to look again.
  static void Renew(Node* node);
  // The same, and no finger reaches them before they can have been noticed.
  static void Replace(Node* node);

  // For each frame after which the screen shows all that is there.
  static void NotePicture();
  static void Reset();
};
