#pragma once

#include <cstdint>

namespace Sandbox {

class Player;

// The level of the season pass, which its tasks raise.
int32_t PassLevelOf(Player& player);
// The same without starting a new season.
int32_t SeasonStarsOf(Player& player);

}  // namespace Sandbox
