#include "net/commands/Session.h"

#include "data/Editing.h"
#include "records/Player.h"

namespace {

void StoreNewRole(const std::string&, const std::string& name, int32_t roleType) {
  auto& player = EditPlayer();
  player.Name = name;
  player.RoleType = roleType;
  player.IsRoleInit = true;
}
const OnSuccess initPlayer(Commands::InitPlayer, StoreNewRole);

}  // namespace
