#pragma once

#include "records/Equipment.h"

namespace Sandbox {

class Player;

// Draws a piece of equipment for a random slot, by the levels of the player and the forge. The
// caller puts it among the player's waiting pieces.
Ptr<EquipmentData> DrawPiece(Player& player, int32_t leastQuality = 1);

}  // namespace Sandbox
