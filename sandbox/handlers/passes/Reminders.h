#pragma once

#include <functional>

#include "foundation/config/Enums.h"

namespace Sandbox {

class Player;

// A red dot that the client gets with "Remind" while its reward can be claimed: at login, on each
// new day, and after RemindOfRewards.
struct Reminder {
  Reminder(EBadgeIDEnum badge, std::function<bool(Player&)> isDue);
};

// Call it whenever something may have fallen due. The push follows the reply, since the client
// clears a dot when its claim is answered.
void RemindOfRewards(Player& player);

}  // namespace Sandbox
