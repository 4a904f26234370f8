#include "sandbox/world/Reminders.h"

#include <map>

#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"

namespace Sandbox {
namespace {

// Made at first use: reminders register before main, in no particular order.
std::map<EBadgeIDEnum, std::function<bool(Player&)>>& AllReminders() {
  static std::map<EBadgeIDEnum, std::function<bool(Player&)>> reminders;
  return reminders;
}

struct DueRewards {
  std::vector<int32_t> Badges;
  FIELDS(Badges)
};

// Returns all that are due, and notes them.
std::vector<int32_t> CountDueRewards(Player& player) {
  std::vector<int32_t> badges;
  for (auto& [badge, isDue] : AllReminders())
    if (isDue(player)) badges.push_back(int32_t(badge));
  return player.server.Unsaved<DueRewards>("DueRewards " + player.id).Badges = badges;
}

// Some fall due with time alone.
WhileOnline remindOfNewRewards([](Player& player) {
  if (!player.data.IsRoleInit) return;
  auto known = player.server.Unsaved<DueRewards>("DueRewards " + player.id).Badges;
  auto badges = CountDueRewards(player);
  for (int32_t badge : known) std::erase(badges, badge);
  LightDots(player, badges);
});

Arrival remindAtLogin([](Player& player) {
  player.server.After(0, [&player] { RemindOfRewards(player); });
});
NewDay remindOnNewDay(RemindOfRewards);

// The client forgets its points when it logs in or leaves a guild.
struct SentReminders {
  std::string Membership;
  std::vector<int32_t> Points;
  FIELDS(Membership, Points)
};

SentReminders& SentTo(Player& player) {
  return player.server.Unsaved<SentReminders>("GuildReminders " + player.id);
}

auto& AllGuildReminders() {
  static std::map<EBadgeIDEnum, GuildReminder::Test> reminders;
  return reminders;
}

Arrival forgetReminders([](Player& player) { SentTo(player) = {}; });
WhileOnline remindMember(SendGuildReminders);

}  // namespace

void LightDots(Player& player, const std::vector<int32_t>& points) {
  if (!points.empty()) player.Push("Remind", points);
}

void LightDot(Player& player, EBadgeIDEnum point) { LightDots(player, {int32_t(point)}); }

Reminder::Reminder(EBadgeIDEnum badge, std::function<bool(Player&)> isDue) {
  AllReminders()[badge] = std::move(isDue);
}

void RemindOfRewards(Player& player) {
  if (!player.line) return;
  player.server.After(0, [&player] {
    if (player.line && player.data.IsRoleInit) LightDots(player, CountDueRewards(player));
  });
}

GuildReminder::GuildReminder(EBadgeIDEnum point, Test isDue) {
  AllGuildReminders()[point] = std::move(isDue);
}

void SendGuildReminders(Player& player) {
  SentReminders due;
  if (auto guild = GuildOf(player)) {
    due.Membership = fmt::format("{} {}", guild->Id, guild->FindMember(player.id)->JoinTime);
    for (auto& [point, isDue] : AllGuildReminders())
      if (isDue(player, *guild)) due.Points.push_back(int32_t(point));
  }
  SentReminders sent = std::exchange(SentTo(player), due);
  if (sent.Membership == due.Membership)
    for (int32_t point : sent.Points) std::erase(due.Points, point);
  LightDots(player, due.Points);
}

}  // namespace Sandbox
