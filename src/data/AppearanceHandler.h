#pragma once

#include <cstdint>
#include <string>

struct AppearanceConfig;

struct AppearanceStatusData {
  bool isLocking = true;       // the condition isn't met yet
  int32_t UnlockNeeds = 0;     // 0 for a cost that can't be read
  std::string UnlockLimitStr;  // the condition in words; empty for a look that is free or bought

  static AppearanceStatusData SetData(bool isLocking, int32_t unlockNeeds, std::string limit);
};

// How the player stands to a look.
namespace AppearanceHandler {

bool CheckIsUnLock(const AppearanceConfig& row);
// Returns whether the player can pay for unlocking the look, or for its next level.
bool CheckIsHasNeedToUnLockOrUpgrade(const AppearanceConfig& row);
// The same for those whose dot comes only once a week: further levels, which never end, and looks
// for gems or star diamonds, which the player may be saving.
bool CallsOnceAWeek(const AppearanceConfig& row);
// Only the server unlocks a look, so a condition that is met doesn't mean that it is owned.
AppearanceStatusData HandleAppearanceData(const AppearanceConfig& row);
// In the player's language.
std::string GetName(const AppearanceConfig& row);

}  // namespace AppearanceHandler
