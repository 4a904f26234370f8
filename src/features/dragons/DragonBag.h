#pragma once

struct DragonDetail;
struct DragonGenieData;

namespace Dragons {

// The player's dragons, or an empty bag while a server has sent none.
const DragonGenieData& Bag();
// Tells analytics which dragon the player has chosen.
void LogDragonInfo(DragonDetail& dragon);

}  // namespace Dragons
