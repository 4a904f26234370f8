#pragma once

#include <cstdint>

namespace Sandbox {

class Player;

// Returns 0 while no upgrade runs.
int64_t ForgeUpgradeSecondsLeft(Player& player);
// No push carries the time that is left, so the client learns only of the upgrade's earlier end.
void ShortenForgeUpgrade(Player& player, int64_t seconds);

}  // namespace Sandbox
