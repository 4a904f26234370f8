#pragma once

#include <functional>

#include "foundation/config/Enums.h"
#include "records/guild/Guild.h"

namespace Sandbox {

class Player;

// A red point of a guild's members that the server lights and only the client's screens clear.
struct GuildReminder {
  using Test = std::function<bool(Player& member, UnionData& guild)>;
  GuildReminder(EBadgeIDEnum point, Test isDue);
};

// Pushes the points that have become due since the last call. A command that may settle one calls
// this at its end, so that the point is pushed again when it is next due.
void SendGuildReminders(Player& player);

}  // namespace Sandbox
