#pragma once

#include "records/modes/DungeonTower.h"

namespace Sandbox {

class Player;

constexpr int32_t kFirstTowerLevel = 10001;

// Today's run in the tower; each day begins at the first level, without buffs. Its `Temp` holds the
// offers, which stay until a pick is used.
DungeonInfoData& TowerRunOf(Player& player);

// Copies the run's levels into the player's state. Call it only when the client learns them too.
void MirrorTowerLevels(Player& player);

// A buff of DungeonTowerBuffConfig at its first level.
Ptr<DungeonBonusAttributeData> MakeRunBuff(int32_t buffId);

}  // namespace Sandbox
