#include "sandbox/world/Unlocks.h"

#include <map>

#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {
namespace {

// Made at first use: hooks register before main, in no particular order.
std::multimap<int32_t, std::function<void(Player&)>>& UnlockHooks() {
  static std::multimap<int32_t, std::function<void(Player&)>> hooks;
  return hooks;
}

}  // namespace

bool HasUnlocked(const Player& player, int32_t unlockId) {
  return player.data.UnLockIds.contains(std::to_string(unlockId));
}

int32_t UnlockLevelOf(int32_t unlockId) { return Lookup<UnlockConfig>(unlockId)->UnlockLevel; }

int32_t LevelsPastUnlock(const Player& player, int32_t unlockId) {
  return player.data.GameData->Level - UnlockLevelOf(unlockId);
}

bool HasLevelFor(const Player& player, int32_t unlockId) {
  return player.data.IsRoleInit && LevelsPastUnlock(player, unlockId) >= 0;
}

void RequireLevelFor(const Player& player, int32_t unlockId) {
  if (!HasLevelFor(player, unlockId)) throw Refusal("Your level is too low");
}

Unlocked::Unlocked(int32_t unlockId, std::function<void(Player&)> run) {
  UnlockHooks().emplace(unlockId, std::move(run));
}

void Unlocked::RunAll(Player& player, int32_t unlockId) {
  auto [first, end] = UnlockHooks().equal_range(unlockId);
  for (auto hook = first; hook != end; ++hook) hook->second(player);
}

}  // namespace Sandbox
