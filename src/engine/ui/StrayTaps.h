#pragma once

#include "engine/base/Math.h"

class Node;

// Tells a touch that the player means from one that only hits what has come below his finger, which
// he hasn't seen yet. Such a touch is stray, and presses nothing:
// - one on what is held off;
// - one on what needs calm, until the player has rested or done the same before;
// - one of a finger that taps on and on, if it hits something new. The finger must have had time to
//   notice what it has asked for, about a second for what came by itself, and three for what would
//   undo its last tap.
// Each time counts from the first picture after what happened, which a slow device shows late.
class StrayTaps {
 public:
  static bool IsHeldOff(Vec2 place, const Node& hit);
  // `control` is what a tap there would click, if anything. To be asked before the touch is added.
  static bool IsStray(Vec2 place, Node* control);
  // The place of all keys. What they would press is known only when they do.
  static constexpr Vec2 kKeyPlace{-1000, -1000};
  // Whether a finger that taps on where it has just tapped would be ignored on this part of the
  // screen.
  static bool IsTooNew(const Node& part);
  // Whether it would pay gems or star diamonds for what the player can't have read yet. To be asked
  // before the touch is added, too.
  static bool IsBlind(Vec2 place, Node* control);
  // For each touch that begins.
  static void AddTouch(Vec2 place);
  // For each that was no drag, with the control that it has pressed, if any. One that was ignored
  // begins no burst, since whoever tries again means it.
  static void AddTap(Vec2 place, Node* control, bool wasIgnored = false);
  // When the player last touched the screen, and whether the player had paused before it or gone
  // elsewhere.
  static double LastTouch();
  static bool WasAimed();
  // How far a finger that taps on may stray: six millimetres on a phone.
  static constexpr float kTremble = 100;

  // How long the player needs to read what has changed by itself.
  static constexpr double kReadingTime = 0.4;
  // Keeps touches from what has appeared by itself until it has been in sight for so long.
  static void HoldOff(Node* node, double readingTime = kReadingTime);
  // The controls there do something else now, whatever stands on them. Only a finger that has been
  // tapping there waits, as it does for another control.
  static void Renew(Node* node);
  // The same, and no finger reaches them before they can have been seen.
  static void Replace(Node* node);
  // The same for rows that change places. Whoever has pressed a button in one goes on at once with
  // the next, unless that needs calm, and rows that he has asked for, such as by a tab, are soon
  // ready.
  static void ReplaceRows(Node* list);

  // The game points at this control, or at none. Once the player has had time to see that, the
  // control needs no more calm, or a busy finger would follow in vain.
  static void PointAt(Node* control);

  // For each frame after which the screen shows all that is there.
  static void NotePicture();

  static void Reset();
};
