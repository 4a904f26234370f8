#pragma once

namespace Sandbox {

class Player;

// Lets a kill on the battlefield drop a ticket, if the player has an arena and room for one.
void DropArenaTicket(Player& player);

}  // namespace Sandbox
