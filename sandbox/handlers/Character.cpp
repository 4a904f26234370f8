/*
 * Creates a player's character once, and raises the level of an arriving player to at least 1.
 */
#include "data/records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

Arrival character([](Player& player) {
  GameData& game = *player.data.GameData;
  game.Level = std::max(game.Level, 1);
});

Command initPlayer("InitPlayer", [](Player& player, std::string name, int32_t roleType) {
  // Checked before the first assignment, so a repeated call can't overwrite the name.
  if (player.data.IsRoleInit) throw Refusal("This character exists");
  player.data.Name = name;
  player.data.RoleType = roleType;
  player.data.IsRoleInit = true;
  return player.id;
});

Command heartCheck("HeartCheck", [](Player&) {});

}  // namespace
}  // namespace Sandbox
