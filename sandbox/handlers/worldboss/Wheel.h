#pragma once

namespace WorldBoss {
struct WorldBossData;
}  // namespace WorldBoss

namespace Sandbox {

class Player;

// Fills in what the player has won at the lucky wheel this week, and the time until it resets.
void DescribeWheel(Player& player, WorldBoss::WorldBossData& state);

}  // namespace Sandbox
