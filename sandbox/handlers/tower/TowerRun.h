#pragma once

#include "records/modes/DungeonTower.h"

namespace Sandbox {

class Player;

// The player's run in the tower. Its `Temp` holds the offers, which stay until a pick is used.
DungeonInfoData& TowerRunOf(Player& player);

// A buff of DungeonTowerBuffConfig at its first level.
Ptr<DungeonBonusAttributeData> MakeRunBuff(int32_t buffId);

}  // namespace Sandbox
