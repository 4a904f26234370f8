#pragma once

#include <cstdint>

#include "engine/base/Time.h"

// How long the guided player puts up with a game that doesn't go on. What takes too long throws
// std::runtime_error.
class Patience {
 public:
  // Call it at each look, with whether there was something to do or to wait for.
  void WatchOffers(bool isOffered);
  // The same for the quest and the automatic mode, while the player is in the main scene.
  void WatchProgress();

 private:
  double lastOffer = Time::Real(), questStart = lastOffer, lastKill = lastOffer;
  int64_t kills = 0;
  int32_t quest = 0;
};
