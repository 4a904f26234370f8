#include "sandbox/handlers/passes/Reminders.h"

#include <map>

#include "records/Player.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

// Made at first use: reminders register before main, in no particular order.
std::map<EBadgeIDEnum, std::function<bool(Player&)>>& AllReminders() {
  static std::map<EBadgeIDEnum, std::function<bool(Player&)>> reminders;
  return reminders;
}

// The player's state must have reached the client first.
Arrival remindAtLogin([](Player& player) {
  player.server.After(1, [&player] { RemindOfRewards(player); });
});
NewDay remindOnNewDay(RemindOfRewards);

}  // namespace

Reminder::Reminder(EBadgeIDEnum badge, std::function<bool(Player&)> isDue) {
  AllReminders()[badge] = std::move(isDue);
}

void RemindOfRewards(Player& player) {
  if (!player.line) return;
  player.server.After(0, [&player] {
    if (!player.line || !player.data.IsRoleInit) return;
    std::vector<int32_t> badges;
    for (auto& [badge, isDue] : AllReminders())
      if (isDue(player)) badges.push_back(int32_t(badge));
    if (!badges.empty()) player.Push("Remind", badges);
  });
}

}  // namespace Sandbox
