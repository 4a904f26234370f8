/*
 * Keeps a board of open requests for each guild and brings it up to date whenever it's read. That
 * happens in RequestsOf, which drops ended requests, adds those of rivals, lets rivals help and
 * returns the stored list for the commands to search or extend. GiveHelp serves helpers of both
 * kinds. The main screen's flag and the guild's red point are worked out from the same board, so
 * listing and helping refresh both at the end.
 */
#include <algorithm>

#include "foundation/config/Props.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/forge/ForgeLevel.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

// Members ask for help with an upgrade of the forge, and each helper shortens it. Rivals ask and
// help as time passes. They hurry for a player, and leave each other's requests open for hours.
namespace Sandbox {
namespace {

constexpr int32_t kMostHelpers = 5, kRivalRequestsADay = 2;
constexpr int64_t kRivalUpgradeSeconds = 6 * 3600;
constexpr int64_t kPaceForPlayer = 20, kPaceForRival = 12 * 60;  // seconds until the first helper
constexpr int64_t kLeastSavedSeconds = 60, kSavedPercent = 4;
constexpr int32_t kPaidHelpsADay = 10, kCoinsOfHelp = 10, kPointsOfHelp = 5;

struct HelpRequest {
  std::string RoleId;
  int32_t Level = 0;  // that the forge will reach
  // SecondsSaved is what one helper saves, fixed when the player asks. It stays 0 in rivals'
  // requests.
  int64_t AskTime = 0, SecondsSaved = 0;
  std::vector<std::string> Helpers;
  FIELDS(RoleId, Level, AskTime, SecondsSaved, Helpers)

  bool HasHelper(const std::string& id) const { return std::ranges::count(Helpers, id) > 0; }
  bool IsFull() const { return int32_t(Helpers.size()) >= kMostHelpers; }
  // Nobody helps themselves, helps twice or joins a full request.
  bool IsOpenTo(const std::string& id) const { return id != RoleId && !IsFull() && !HasHelper(id); }
};

struct HelpBoard {
  int64_t PlayedUntil = 0;
  List<Ptr<HelpRequest>> Requests = kEmpty;
  FIELDS(PlayedUntil, Requests)
};

struct HelpsGiven {
  int64_t Day = 0;
  int32_t Times = 0;
  FIELDS(Day, Times)
};

const PeriodRecord<HelpsGiven> helpDays("GuildHelps", &HelpsGiven::Day, Today);

int32_t& HelpsTodayOf(Player& player) { return helpDays.Of(player).Times; }

int32_t NextForgeLevelOf(const Player& player) {
  return player.data.GameData->BuildingDeviceLevel + 1;
}

// A request ends when its asker leaves the guild, when a rival's six hours are over, or when a
// player's forge has grown. A request at forge level 7 is for level 8; once the forge is at 8, its
// next level is 9 and no longer matches.
bool HasEnded(Server& server, const UnionData& guild, const HelpRequest& request) {
  if (!guild.FindMember(request.RoleId)) return true;
  if (IsRivalId(request.RoleId))
    return Time::UnixSeconds() >= request.AskTime + kRivalUpgradeSeconds;
  return NextForgeLevelOf(server.FindPlayer(request.RoleId)) != request.Level;
}

void GiveHelp(Server& server, UnionData& guild, HelpRequest& request,
              const UnionMembersData& helper, int64_t time) {
  request.Helpers.push_back(helper.RoleId);
  // A rival's request just collects helpers: it shortens nothing and isn't logged.
  if (IsRivalId(request.RoleId)) return;
  Player& asker = server.FindPlayer(request.RoleId);
  auto text = Sentence("{0} helped {1} at the forge and saved {2} min.", helper.RoleName,
                       asker.data.Name, request.SecondsSaved / 60);
  // `time` may lie in the past, since a rival's help is dated to when it was due.
  WriteGuildLog(guild, text, time);
  ShortenForgeUpgrade(asker, request.SecondsSaved);
}

// Rivals who are online come first, and each one takes longer than the one before.
void LetRivalsHelp(Server& server, UnionData& guild, HelpRequest& request) {
  // Works on a copy, so that the guild's own order of members stays as it is.
  auto members = guild.Members.Copy();
  std::ranges::stable_partition(members.Edit(),
                                [](auto& each) { return each->LastOnlineTime < 1; });
  int64_t pace = IsRivalId(request.RoleId) ? kPaceForRival : kPaceForPlayer;
  for (auto& member : members) {
    if (!IsRivalId(member->RoleId) || !request.IsOpenTo(member->RoleId)) continue;
    int64_t place = int64_t(request.Helpers.size()) + 1;
    // The wait grows with the square of the place. A player's helpers are due 20, 80, 180, 320 and
    // 500 seconds after the request, a rival's after 12, 48, 108, 192 and 300 minutes, still
    // within its six hours. Whoever joined after the request counts from joining.
    int64_t due = std::max(request.AskTime, member->JoinTime) + pace * place * place;
    // Checked anew for each helper, because the help before may have finished the upgrade.
    if (due <= Time::UnixSeconds() && !HasEnded(server, guild, request))
      GiveHelp(server, guild, request, *member, due);
  }
}

// Plays what the rivals have done since the last call.
List<Ptr<HelpRequest>>& RequestsOf(Server& server, UnionData& guild) {
  auto& board = server.Shared<HelpBoard>("GuildHelp " + guild.Id);
  int64_t now = Time::UnixSeconds();
  // If the clock has gone back, a request from the future would keep its helpers waiting, so it
  // counts as asked now.
  for (auto& request : board.Requests) request->AskTime = std::min(request->AskTime, now);
  auto dropEnded = [&] {
    std::erase_if(board.Requests.Edit(),
                  [&](auto& each) { return HasEnded(server, guild, *each); });
  };
  dropEnded();
  // Looks back six hours at most, since a rival's older request would have ended by now. After ten
  // hours without a call, the first four are skipped; a new board, with PlayedUntil at 0, also
  // begins six hours ago.
  int64_t from = std::max(std::exchange(board.PlayedUntil, now), now - kRivalUpgradeSeconds);
  for (auto& turn : RivalTurns(server, guild, "ask for help", kRivalRequestsADay, from, now)) {
    Player& rival = server.FindPlayer(turn.member->RoleId);
    // A rival has one open request at a time, so a turn that finds one is dropped.
    if (!FirstWith(&HelpRequest::RoleId, rival.id, board.Requests))
      board.Requests.push_back(New<HelpRequest>(rival.id, NextForgeLevelOf(rival), turn.time));
  }
  for (auto& request : board.Requests) LetRivalsHelp(server, guild, *request);
  // Help just given may have ended a request. Dropping it here also lets callers rely on each
  // asker being a member.
  dropEnded();
  return board.Requests;
}

bool CanHelpSomebody(Player& player, UnionData& guild) {
  return std::ranges::any_of(RequestsOf(player.server, guild),
                             [&](auto& request) { return request->IsOpenTo(player.id); });
}

bool CanEarnByHelping(Player& player, UnionData& guild) {
  return HelpsTodayOf(player) < kPaidHelpsADay && CanHelpSomebody(player, guild);
}

// Returns whether the flag of the main screen's icon changed.
bool UpdateAssistanceFlag(Player& player) {
  auto guild = GuildOf(player);
  bool isNeeded = guild && CanHelpSomebody(player, *guild);
  return std::exchange(player.data.UnionAssistance, isNeeded) != isNeeded;
}

void PushAssistanceFlag(Player& player) {
  if (UpdateAssistanceFlag(player)) player.Push("UnionAssistance", player.data.UnionAssistance);
}

Command askForHelp("RequestUnionAssistance", [](Player& player) {
  int64_t left = ForgeUpgradeSecondsLeft(player);
  if (left == 0) throw Refusal("The forge isn't growing just now");
  auto guild = RequireGuild(player);
  if (player.data.AssistanceTime > 0) throw Refusal("You have asked for help already");
  // Serves as a mark that help has been asked for: any value above 0 refuses another request.
  player.data.AssistanceTime = 1;
  // Each helper saves 4% of the time left now, but at least a minute. Ten hours, 36000 seconds,
  // give 1440 seconds a helper; below 1500 seconds the minimum applies.
  int64_t saved = std::max(kLeastSavedSeconds, left * kSavedPercent / 100);
  RequestsOf(player.server, *guild)
      .push_back(New<HelpRequest>(player.id, NextForgeLevelOf(player), Time::UnixSeconds(), saved));
  return true;
});

Command listRequests("GetUnionAssistanceList", [](Player& player) {
  auto guild = RequireGuild(player);
  UnionAssistanceListData reply{kEmpty, HelpsTodayOf(player)};
  for (auto& request : RequestsOf(player.server, *guild))
    reply.List.push_back(New<UnionAssistanceItemData>(
        request->RoleId, guild->FindMember(request->RoleId)->RoleName, request->Level,
        int32_t(request->Helpers.size()), kMostHelpers, request->HasHelper(player.id)));
  PushAssistanceFlag(player);
  SendGuildReminders(player);
  return reply;
});

Command help("UnionAssist", [](Player& player, std::string roleId) {
  auto guild = RequireGuild(player);
  auto request = FirstWith(&HelpRequest::RoleId, roleId, RequestsOf(player.server, *guild));
  // The request may have been filled or ended since the client listed it, so this is an answer and
  // not a refusal.
  if (!request || !request->IsOpenTo(player.id)) return false;
  GiveHelp(player.server, *guild, *request, *guild->FindMember(player.id), Time::UnixSeconds());
  // Every help is counted, but the first ten of a day are paid. The eleventh still shortens the
  // upgrade.
  if (++HelpsTodayOf(player) <= kPaidHelpsADay) {
    Grant(player, {{Props::GuildCoin, kCoinsOfHelp}});
    Contribute(*guild, player.id, kPointsOfHelp);
  }
  PushAssistanceFlag(player);
  SendGuildReminders(player);
  return true;
});

// On arrival the flag is updated without a push. Changes after that are pushed by the next
// registration.
Arrival findRequests([](Player& player) { UpdateAssistanceFlag(player); });
WhileOnline watchRequests(PushAssistanceFlag);
// The red point needs a help that still pays, whereas the flag shows for any request open to the
// player.
GuildReminder remindOfRequests(EBadgeIDEnum::UNION_ASSISTANCE, CanEarnByHelping);

}  // namespace
}  // namespace Sandbox
