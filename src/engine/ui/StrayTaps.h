#pragma once

#include "engine/base/Math.h"

class Node;

// Tells a touch that the player means from one that only hits what has opened or was uncovered
// below his finger, which he hasn't seen yet. Such a touch is stray, and presses nothing:
// - one on what is held off;
// - one within half a second of a tap at the same place, on another control;
// - one on a control that NeedsCalm, in a burst of touches that began on another control.
class StrayTaps {
 public:
  // `control` is the one that a tap on `hit` would click. Both may be absent.
  static bool IsStray(Vec2 place, const Node* hit, const Node* control);
  // For each touch that begins or ends there without a drag. A stray one has no control.
  static void AddTouch(Vec2 place, Node* control);
  // For each touch that clicks the control.
  static void AddTap(Vec2 place, Node* control);

  // Keeps touches from what has changed by itself for half a second, in which nobody can have read
  // it.
  static void HoldOff(Node* news);
  // The game points at this control, or at none. Half a second later the player has seen that, and
  // the control needs no more calm, or a busy finger would follow in vain.
  static void AskFor(Node* control);

  static void Reset();
};
