#pragma once

#include <cstdint>

namespace Sandbox {

class Player;

// The level of the season pass, which its tasks raise.
int32_t PassLevelOf(Player& player);

}  // namespace Sandbox
