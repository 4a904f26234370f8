#pragma once

#include "records/Equipment.h"

namespace Sandbox {

class Player;

// Draws a piece of equipment for a random slot, by the levels of the player and the forge. The
// caller puts it among the player's waiting pieces.
Ptr<EquipmentData> DrawPiece(Player& player, int32_t leastQuality = 1);
// Gives the piece that an item's row describes, with extra attributes by chance unless the row
// names them. It waits at the forge to be worn or sold.
void GrantPiece(Player& player, int32_t itemId);
// Tries the piece on to see how much power it would add; that is negative for a worse one.
int64_t MeasurePowerGain(Player& player, const Ptr<EquipmentData>& piece);

}  // namespace Sandbox
