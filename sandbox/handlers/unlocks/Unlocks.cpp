/*
 * Stores how far a player has come with each feature, keyed by the feature's id as text, and runs
 * the Unlocked handlers the first time a feature is saved.
 */
#include "sandbox/world/Unlocks.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

constexpr int32_t kGuideFinished = 2;

Command saveUnlockId("SaveUnlockId", [](Player& player, int32_t id, int32_t status) {
  if (!Lookup<UnlockConfig>(id) || status < 0 || status > kGuideFinished)
    throw Refusal("There is no such feature");
  // Asked before the entry is written below, so it tells the state before this command.
  bool isNew = !HasUnlocked(player, Feature(id));
  int32_t& saved = player.data.UnLockIds[std::to_string(id)];
  // A status never goes back: with 2 saved, a late 1 leaves 2.
  saved = std::max(saved, status);
  if (isNew) Unlocked::RunAll(player, Feature(id));
});

Veteran unlockEverything([](Player& player) {
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    player.data.UnLockIds[std::to_string(row->Id)] = kGuideFinished;
});

}  // namespace
}  // namespace Sandbox
