#pragma once

struct DungeonDailyData;

namespace Sandbox {

class Player;

// Today's sweeps and fights. The replies to them carry no count, so each side keeps its own.
DungeonDailyData& DungeonTriesOf(Player& player);

}  // namespace Sandbox
