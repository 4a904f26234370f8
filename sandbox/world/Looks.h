#pragma once

#include <cstdint>

// The looks that a character owns. No push carries them: the client asks for the list at login and
// whenever the appearance screen opens.
namespace Sandbox {

class Player;

// Gives the player a row of AppearanceConfig and updates the power. A timed look lasts until the
// midnight that ends its last day, of which today is the first; granted again, it starts anew.
void GrantLook(Player& player, int32_t id);

// Adds the looks that a level, a dragon or a talent has earned. UpdatePower calls it.
void AddEarnedLooks(Player& player);

}  // namespace Sandbox
