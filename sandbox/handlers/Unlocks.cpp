/*
 * Stores a status under an id, replacing the one saved there before.
 */
#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

Command saveUnlockId("SaveUnlockId", [](Player& player, int32_t id, int32_t status) {
  player.data.UnLockIds[std::to_string(id)] = status;
});

}  // namespace
}  // namespace Sandbox
