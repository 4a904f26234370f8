#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Cell.h"

namespace GuildWar {

// What the map and the player's orders call a building.
std::string BuildingName(Cell building);

// Runs an order that the player gives by hand, which ends his automatic attack. That is turned off
// first, because a server may refuse orders while it is on.
void OrderByHand(std::function<void()> order,
                 std::function<void(int32_t code, const std::string& message)> onRefusal = {});

}  // namespace GuildWar
