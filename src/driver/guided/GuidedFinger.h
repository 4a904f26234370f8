#pragma once

#include <deque>
#include <string>

#include "driver/ButtonWatch.h"

class Autopilot;
class Node;

// The guided player's finger, which remembers its last taps for the report of a failure.
class GuidedFinger {
 public:
  explicit GuidedFinger(Autopilot& pilot) : pilot(pilot) {}

  void TapAt(Vec2 point, const std::string& what);
  // These return whether there was something that could be tapped. An empty text field is filled.
  bool Tap(Node* control);
  bool TapGoldButton(const Node& root);

  std::string DescribeLastTaps() const;
  void RejectSilentButtons() const { buttons.RejectSilentButtons(); }

 private:
  Autopilot& pilot;
  ButtonWatch buttons{pilot};
  std::deque<std::string> taps;
};
