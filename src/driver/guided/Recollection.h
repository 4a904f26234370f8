#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "driver/guided/Cues.h"

// What the guided player remembers. Controls go by their paths.
class Recollection {
 public:
  // Gives every dot and door another chance. The order in which dots were followed is kept, because
  // a short sitting has no time for all of them.
  void BeginSitting();

  // The lit dots, those that have waited longest first. One that has led to nothing is left out for
  // a while, and for longer each time.
  std::vector<Cues::LitDot> DotsWorthATry(const Node& root) const;
  void RememberDot(const std::string& path, bool wasFruitful);
  // Returns whether the dot has led to nothing too often for bad luck with the server.
  bool IsDead(const std::string& path) const;
  std::vector<std::string> DeadDots() const;

  // What was tapped out of curiosity on the daily round: tabs and the buttons of menus since the
  // sitting began, and all other buttons ever.
  std::set<std::string> doorsTried, buttonsTried;

 private:
  struct DotRecord {
    int fruitlessTries = 0;
    double lastTry = 0;
  };
  DotRecord RecordOf(const std::string& path) const;

  std::map<std::string, DotRecord> dots;
};
