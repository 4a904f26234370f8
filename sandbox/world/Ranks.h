#pragma once

#include <cstdint>

#include "records/Common.h"

// A stage is the number of a rank, counted from 1.
namespace Sandbox {

class Player;

// Gives the player this rank, with its outfit and fresh tasks. Nothing is pushed.
void BeginRank(Player& player, int32_t stage);
int32_t LevelCapOf(Player& player);
// What reaching this rank adds to the hero, on top of the ranks before it.
LevelBaseAttribute GainsOfRank(int32_t stage);

}  // namespace Sandbox
