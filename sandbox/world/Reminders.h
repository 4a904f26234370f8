#pragma once

#include <functional>
#include <vector>

#include "foundation/config/Enums.h"

struct UnionData;

namespace Sandbox {

class Player;

// Lights red dots in the client now, with "Remind". An empty list sends nothing.
void LightDots(Player& player, const std::vector<int32_t>& points);
void LightDot(Player& player, EBadgeIDEnum point);

// A red dot that the client gets with "Remind" while its reward can be claimed: at login, on each
// new day, after RemindOfRewards, and within a minute when it falls due by itself.
struct Reminder {
  Reminder(EBadgeIDEnum badge, std::function<bool(Player&)> isDue);
};

// Call it whenever something may have fallen due. The push follows the reply, since the client
// clears a dot when its claim is answered.
void RemindOfRewards(Player& player);

// A red dot of a guild's members that only the client's screens clear, so it is sent once when it
// falls due. It is checked each minute while the member is online.
struct GuildReminder {
  using Test = std::function<bool(Player& member, UnionData& guild)>;
  GuildReminder(EBadgeIDEnum point, Test isDue);
};

// Pushes the dots that have become due since the last call. A command that may settle one calls
// this at its end, so that the dot is pushed again when it is next due.
void SendGuildReminders(Player& player);

}  // namespace Sandbox
