#pragma once

#include <cstdint>

namespace Sandbox {

class Player;

// For each ordinary monster: charges the flight, and now and then brings something extra.
void RewardKill(Player& player);

// Returns the number of pieces that flights have won since the last call.
int32_t CollectFlightSpoils(Player& player);

}  // namespace Sandbox
