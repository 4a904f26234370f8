#pragma once

#include <cstdint>
#include <functional>

namespace Sandbox {

class Player;

// Features are rows of UnlockConfig. The client unlocks one when its conditions are met, and tells
// the server. Rivals unlock nothing, so for them only the level counts.
bool HasUnlocked(const Player& player, int32_t unlockId);
int32_t UnlockLevelOf(int32_t unlockId);
// Negative for a player who is below the feature's level.
int32_t LevelsPastUnlock(const Player& player, int32_t unlockId);
bool HasLevelFor(const Player& player, int32_t unlockId);
void RequireLevelFor(const Player& player, int32_t unlockId);

// Runs once, when a player has unlocked that feature. The veteran has
// everything from the start, so it doesn't run for the veteran.
struct Unlocked {
  Unlocked(int32_t unlockId, std::function<void(Player&)> run);
  static void RunAll(Player& player, int32_t unlockId);
};

}  // namespace Sandbox
