#pragma once

#include "records/modes/TreasureMine.h"

namespace Sandbox {

class Player;

// The player's mine. It is made on first use.
TreasureData::TreasureData& MineOf(Player& player);
bool HasMine(Player& player);  // it is unlocked
void RequireMine(Player& player);

// Draws a part for an open slot that has none pending, adds it to the pending ones and enters it in
// the book of bonds. Returns false when there is no such slot.
bool FindTreasure(Player& player);

}  // namespace Sandbox
