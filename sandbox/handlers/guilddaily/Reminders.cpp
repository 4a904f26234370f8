/*
 * Remembers which red points the client has been sent and pushes those that are newly due. The
 * tests come in through GuildReminder's constructor; SendGuildReminders runs them for a member and
 * compares the result with the player's unsaved record.
 */
#include "sandbox/handlers/guilddaily/Reminders.h"

#include <algorithm>

#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"

namespace Sandbox {
namespace {

// The client forgets its points when it logs in or leaves a guild.
struct SentReminders {
  std::string Membership;
  std::vector<int32_t> Points;
  FIELDS(Membership, Points)
};

SentReminders& SentTo(Player& player) {
  return player.server.Unsaved<SentReminders>("GuildReminders " + player.id);
}

// The map is created on first use, because reminders in other source files register during static
// initialization, whose order across files isn't fixed.
auto& ReminderTests() {
  static std::map<EBadgeIDEnum, GuildReminder::Test> tests;
  return tests;
}

Arrival forgetReminders([](Player& player) { SentTo(player) = {}; });
WhileOnline remindMember(SendGuildReminders);

}  // namespace

GuildReminder::GuildReminder(EBadgeIDEnum point, Test isDue) {
  ReminderTests()[point] = std::move(isDue);
}

void SendGuildReminders(Player& player) {
  SentReminders due;
  if (auto guild = GuildOf(player)) {
    // The join time makes a return to the same guild a new membership, for which all due points
    // are sent again.
    due.Membership = fmt::format("{} {}", guild->Id, guild->FindMember(player.id)->JoinTime);
    for (auto& [point, isDue] : ReminderTests())
      if (isDue(player, *guild)) due.Points.push_back(int32_t(point));
  }
  // Stores the full list before the known points are taken out. With 3 sent and 3 and 7 due, both
  // are kept and 7 is pushed. A point that is no longer due drops out and can be pushed again
  // later.
  SentReminders sent = std::exchange(SentTo(player), due);
  if (sent.Membership == due.Membership)
    for (int32_t point : sent.Points) std::erase(due.Points, point);
  if (!due.Points.empty()) player.Push("Remind", due.Points);
}

}  // namespace Sandbox
