#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Guilds.h"

// What the main screen asks before it opens a feature.
namespace Sandbox {
namespace {

Command getSelfUnionData("GetSelfUnionData", [](Player& player) { return GuildOf(player); });

// The claimed days and today's index. This server holds no check-in, so none is due.
Command get7thStatus("Get7thStatus", [](Player&) { return List<std::string>{"0", "0"}; });

}  // namespace
}  // namespace Sandbox
