#pragma once

namespace Sandbox {

class Player;

bool HasBoughtLevelTrack(Player& player);

}  // namespace Sandbox
