#pragma once

#include <string>

namespace Sandbox {

class Player;

// Takes a rename card and one of the player's renames. Nothing but the card's count is pushed: the
// client stores the name and the renames that are left when it gets the reply.
void Rename(Player& player, const std::string& name);

}  // namespace Sandbox
