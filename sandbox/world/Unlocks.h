#pragma once

#include <cstdint>
#include <functional>

enum class Feature : int32_t;

namespace Sandbox {

class Player;

// The client unlocks one when its conditions are met, and tells the server. Rivals unlock nothing,
// so for them only the level counts.
bool HasUnlocked(const Player& player, Feature feature);
int32_t UnlockLevelOf(Feature feature);
// Negative for a player who is below the feature's level.
int32_t LevelsPastUnlock(const Player& player, Feature feature);
// A player keeps a feature whose level has been raised since.
bool HasLevelFor(const Player& player, Feature feature);
void RequireLevelFor(const Player& player, Feature feature);

// Runs once, when a player has unlocked that feature. The veteran has everything from the start, so
// it doesn't run for the veteran.
struct Unlocked {
  Unlocked(Feature feature, std::function<void(Player&)> run);
  static void RunAll(Player& player, Feature feature);
};

}  // namespace Sandbox
