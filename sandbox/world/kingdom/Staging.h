#pragma once

#include <string>
#include <vector>

namespace Sandbox {
class Player;
}

namespace Sandbox::GuildWar {

// Sets up the player's running battle for a script or a test. Throws on an unknown order.
//   calm        the rivals of the group give no more orders
//   energy N    the player has so much energy
//   take X Y    the player's guild holds the objective at this cell
//   raid        the player attacks a building beside the base automatically
//   rival       the strongest enemy who is free stands where the player does, with full energy
//   fall        the player's guild loses its base
void StageBattle(Player& player, const std::vector<std::string>& order);

}  // namespace Sandbox::GuildWar
