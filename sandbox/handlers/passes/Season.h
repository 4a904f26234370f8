#pragma once

#include <cstdint>

#include "sandbox/world/Items.h"

namespace Sandbox {

class Player;

// Begins the letters of what lasts for a season.
constexpr const char* kSeasonIsOver = "The season is over.";

// The level of the season pass, which its tasks raise.
int32_t PassLevelOf(Player& player);
// For the end of the season in which the player was last seen. Adds the rewards of the finished
// tasks that weren't claimed, and returns the level that the pass has reached with them.
int32_t EndPassTasks(Player& player, Items& rewards);

}  // namespace Sandbox
