#include "sandbox/world/Unlocks.h"

#include <map>

#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {
namespace {

// Made at first use: hooks register before main, in no particular order.
std::multimap<Feature, std::function<void(Player&)>>& UnlockHooks() {
  static std::multimap<Feature, std::function<void(Player&)>> hooks;
  return hooks;
}

}  // namespace

bool HasUnlocked(const Player& player, Feature feature) {
  return player.data.UnLockIds.contains(KeyOf(feature));
}

int32_t UnlockLevelOf(Feature feature) { return Lookup<UnlockConfig>(feature)->UnlockLevel; }

int32_t LevelsPastUnlock(const Player& player, Feature feature) {
  return player.data.GameData->Level - UnlockLevelOf(feature);
}

bool HasLevelFor(const Player& player, Feature feature) {
  return player.data.IsRoleInit &&
         (HasUnlocked(player, feature) || LevelsPastUnlock(player, feature) >= 0);
}

void RequireLevelFor(const Player& player, Feature feature) {
  if (!HasLevelFor(player, feature)) throw Refusal("Your level is too low");
}

Unlocked::Unlocked(Feature feature, std::function<void(Player&)> run) {
  UnlockHooks().emplace(feature, std::move(run));
}

void Unlocked::RunAll(Player& player, Feature feature) {
  auto [first, end] = UnlockHooks().equal_range(feature);
  for (auto hook = first; hook != end; ++hook) hook->second(player);
}

}  // namespace Sandbox
