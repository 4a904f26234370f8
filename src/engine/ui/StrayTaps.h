#pragma once

#include "engine/base/Math.h"

class Node;

// Tells a touch that the player means from one that only hits what has come below his finger, which
// he hasn't seen yet. Such a touch is stray, and presses nothing:
// - one on what is held off;
// - one of a finger that taps on and on, unless it hits what it has pressed last, or what has been
//   below it for a second. What its own last tap has brought up stays for three, or a finger on a
//   button that opens a screen would close that again before anybody can read it. The player must
//   rest before he presses what NeedsCalm. TapMarks.h names what else he leaves alone for longer.
// Each time counts from the first picture after what happened, which a slow device shows late.
class StrayTaps {
 public:
  // `control` is the one that a tap on `hit` would click. Both may be absent.
  static bool IsStray(Vec2 place, const Node* hit, Node* control);
  // The place of all keys. What they would press is known only when they do.
  static constexpr Vec2 kKeyPlace{-1000, -1000};
  // For each touch that begins.
  static void AddTouch();
  // For each that was no drag, with the control that it has pressed, if any.
  static void AddTap(Vec2 place, Node* control);
  // When the last touch began, and whether the player had paused before it.
  static double LastTouch();
  static bool WasCalm();

  // How long the player needs to read what has changed by itself.
  static constexpr double kReadingTime = 0.5;
  // Keeps touches from something new until it has been in sight for so long.
  static void HoldOff(Node* news, double readingTime = kReadingTime);
  // Only a finger that has been tapping there waits, as it does for another control.
  static void Renew(Node* news);

  // The game points at this control, or at none. Half a second later the player has seen that, and
  // the control needs no more calm, or a busy finger would follow in vain.
  static void AskFor(Node* control);

  // For each frame after which the screen shows all that is there.
  static void NotePicture();

  static void Reset();
};
