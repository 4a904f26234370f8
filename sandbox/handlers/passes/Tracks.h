#pragma once

namespace Sandbox {

class Player;

bool HasBoughtLevelTrack(Player& player);
// Pays what the level track of an earlier season still owes.
void EndLevelTrack(Player& player);

}  // namespace Sandbox
