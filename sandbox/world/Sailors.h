#pragma once

#include "sandbox/Player.h"

namespace Sandbox {

// The sailors that a player owns. Quests ask for their number, which the player's data lacks.
struct Crew {
  static constexpr int32_t kFirst = 3, kMost = 12;
  int32_t Sailors = kFirst;
  FIELDS(Sailors)
};

inline int32_t& SailorsOf(Player& player) { return player.Own<Crew>("Crew").Sailors; }

}  // namespace Sandbox
