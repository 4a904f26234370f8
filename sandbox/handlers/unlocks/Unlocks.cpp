#include "sandbox/world/Unlocks.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

constexpr int32_t kGuideFinished = 2;

Command saveUnlockId("SaveUnlockId", [](Player& player, int32_t id, int32_t status) {
  bool isNew = !player.data.UnLockIds.contains(std::to_string(id));
  player.data.UnLockIds[std::to_string(id)] = status;
  if (isNew) Unlocked::RunAll(player, id);
});

Veteran unlockEverything([](Player& player) {
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    player.data.UnLockIds[std::to_string(row->Id)] = kGuideFinished;
});

}  // namespace
}  // namespace Sandbox
