#pragma once

#include <cstdint>
#include <functional>

namespace Sandbox {

class Player;

// Runs once, when a player has unlocked the feature of that UnlockConfig row. The veteran has
// everything from the start, so it doesn't run for the veteran.
struct Unlocked {
  Unlocked(int32_t unlockId, std::function<void(Player&)> run);
  static void RunAll(Player& player, int32_t unlockId);
};

}  // namespace Sandbox
