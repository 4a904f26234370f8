#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Math.h"

class Autopilot;

// Touches the screen for the players of this folder, and finds buttons that do nothing: a tap on
// one changes nothing that can be seen, and sends nothing.
class ButtonWatch {
 public:
  explicit ButtonWatch(Autopilot& pilot) : pilot(pilot) {}

  void Touch(Vec2 at);
  // The paths of buttons that did nothing at three taps or more, and never anything else. One or
  // two may be by chance: a map that is asked for the player's place may show it already.
  std::vector<std::string> FindSilentButtons() const;
  // Throws std::runtime_error if there are any.
  void RejectSilentButtons() const;

 private:
  struct Taps {
    int watched = 0, silent = 0;
  };

  Autopilot& pilot;
  std::map<std::string, Taps> taps;  // by the path, which the rows of a list share
};
