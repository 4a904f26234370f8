#pragma once

#include <cstdint>

namespace Sandbox {

class Player;

// Drops so many fragments of one monster card on the battlefield.
void DropCardFragments(Player& player, int64_t count);

}  // namespace Sandbox
