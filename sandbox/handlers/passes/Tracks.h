#pragma once

namespace Sandbox {

class Player;

bool HasBoughtLevelTrack(Player& player);
// Ends the level track of an earlier season. It reads the stars that the player has from then.
void EndLevelTrack(Player& player);

}  // namespace Sandbox
