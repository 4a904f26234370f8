#pragma once

struct DungeonDailyData;

namespace Sandbox {

class Player;

// Today's sweeps and fights. Changing them pushes nothing, because the client counts them itself.
DungeonDailyData& DungeonTriesOf(Player& player);

}  // namespace Sandbox
