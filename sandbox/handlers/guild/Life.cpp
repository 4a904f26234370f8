/*
 * Plays what happens in guilds between the last run and now. RunGuildLife plays the time missed at
 * once, and its first call also starts a timer that repeats this every 20 seconds. In each guild
 * PlayGuildLife handles applications first, then the members: rivals make their visits, and
 * players are watched for long absence. GuildLife, held by the server, remembers how far time has
 * been played, so that no stretch is played twice.
 */
#include <algorithm>

#include "engine/base/Calendar.h"
#include "foundation/config/Ids.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/guild/Membership.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// Rivals come online, contribute, apply to the guilds of players and run their own. All of it
// follows from the time, so that it draws none of the game's random numbers.
namespace Sandbox {
namespace {

constexpr int64_t kVisitSeconds = 15 * 60, kFirstPast = 4 * kSecondsOfDay,
                  kLongestPast = 7 * kSecondsOfDay;
constexpr int64_t kReviewSeconds = 2 * 60, kLongestAbsence = 14 * kSecondsOfDay;
constexpr int32_t kPointsOfVisit = 10, kLifeTickSeconds = 20;
constexpr size_t kMostWaitingRivals = 3;

// A PlayedUntil of 0 means that guild life has never run. isRunning stays out of FIELDS because it
// concerns the timer of the running server, not the state of the guilds.
struct GuildLife {
  int64_t PlayedUntil = 0;
  Map<std::string, int64_t> LastApplicantTime = kEmpty;  // by guild
  int32_t Applicants = 0;
  FIELDS(PlayedUntil, LastApplicantTime, Applicants)

  bool isRunning = false;
};

struct GuildVisits {
  int64_t LastTime = 0;
  FIELDS(LastTime)
};

// A number below 100 that depends only on the two given.
int64_t PercentOf(int64_t first, int64_t second) {
  // The arithmetic is unsigned so that overflow wraps around. The order of the two numbers
  // matters, and equal input gives equal output, so a visit can be worked out again at any later
  // time.
  uint64_t mixed = uint64_t(first) * 0x9E3779B97F4A7C15 + uint64_t(second);
  mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
  mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
  return int64_t((mixed >> 32) % 100);
}

// Each rival is keen to a degree of their own, and takes a day off now and then.
bool IsRivalOnline(int64_t rival, int64_t visitStart) {
  // Keenness runs from 8 to 41: a rival with 60 gets 8 + 20 = 28 and is online at about 28 of 100
  // visits. The second test drops about 15 of 100 days, and the negated id keeps it apart from the
  // first.
  int64_t keenness = 8 + PercentOf(rival, 0) / 3;
  return PercentOf(rival, visitStart) < keenness &&
         PercentOf(-rival, visitStart / kSecondsOfDay) >= 15;
}

// Each rival's visits begin at a minute of their own.
void PlayVisits(UnionData& guild, UnionMembersData& member, int64_t from, int64_t until) {
  int64_t rival = std::stoll(member.RoleId);
  int64_t shift = PercentOf(rival, 1) * kVisitSeconds / 100;
  from = std::max(from, member.JoinTime);
  // Finds the first visit after from: with from 10000 and a shift of 90, 9910 % 900 is 10, so it
  // starts at 10000 - 10 + 900 = 10890. A visit exactly at from belongs to the previous run, which
  // included its end.
  int64_t start = from - (from - shift) % kVisitSeconds + kVisitSeconds;
  for (; start <= until; start += kVisitSeconds) {
    if (IsRivalOnline(rival, start)) {
      // A LastOnlineTime of 0 means online now. Otherwise it is the time of the first visit that
      // the rival missed.
      member.LastOnlineTime = 0;
      Contribute(guild, member.RoleId, kPointsOfVisit, start);
    } else if (member.LastOnlineTime == 0) {
      member.LastOnlineTime = start;
    }
  }
}

bool HasPlayerAsOfficer(const UnionData& guild) {
  return std::ranges::any_of(guild.Members, [](auto& member) {
    return member->Job >= GuildJob::Elder && !IsRivalId(member->RoleId);
  });
}

// The rivals without a guild take turns.
Player* NextApplicant(Server& server, GuildLife& life, const UnionData& guild) {
  auto rivals = Rivals(server);
  std::erase_if(rivals, [&](Player* rival) {
    return !rival->data.UnionId.empty() || !HasLevelFor(*rival, Feature::Guild) ||
           rival->data.GameData->Level < guild.MinLevel || HasApplied(guild, rival->id);
  });
  if (rivals.empty()) return nullptr;
  // Counts down from the end of the list: with three candidates the turns go to 2, 1, 0 and then 2
  // again.
  return rivals[rivals.size() - 1 - size_t(life.Applicants++) % rivals.size()];
}

// The smaller a guild is, the sooner the next rival knocks.
void LetRivalsApply(Server& server, GuildLife& life, UnionData& guild, int64_t from, int64_t now) {
  int64_t& last = life.LastApplicantTime[guild.Id];
  // A guild without an entry starts its wait when its newest member joined, but not before the
  // stretch being played.
  if (last == 0) last = std::max(from, guild.Members.back()->JoinTime);
  last = std::min(last, now);
  while (HasFreeSeat(guild) && guild.Applies.size() < kMostWaitingRivals) {
    int64_t size = int64_t(guild.Members.size());
    // The wait grows with the square of the size: 5 members make 60 * 25 = 1500 seconds, or 25
    // minutes, and 30 members make 15 hours.
    int64_t due = last + 60 * size * size;
    if (due > now) return;
    Player* rival = NextApplicant(server, life, guild);
    if (!rival) break;
    last = due;
    ApplyToGuild(*rival, guild, due);
  }
  // Reached when the guild is full, enough applicants wait or no rival is left. The wait starts
  // over from now, so a place that opens later doesn't bring a burst of overdue applicants. The
  // return above leaves the time alone, so that a wait under way goes on.
  last = now;
}

void LetRivalsReview(Server& server, UnionData& guild, int64_t now) {
  // A copy, since accepting and rejecting both take the application out of the list.
  for (auto& application : guild.Applies.Copy()) {
    int64_t due = std::min(application->ApplyTime, now) + kReviewSeconds;
    if (due > now) continue;
    Player& applicant = server.FindPlayer(application->RoleId);
    if (HasFreeSeat(guild))
      AcceptApplication(applicant, guild, due);
    else
      RejectApplication(applicant, guild);
  }
}

void WatchPlayer(Player& player, UnionData& guild, UnionMembersData& member, int64_t from) {
  if (player.line)
    member.LastOnlineTime = 0;
  else if (member.LastOnlineTime == 0)
    member.LastOnlineTime = from;

  // The join time counts as a visit, so a new member who hasn't looked in yet gets the full two
  // weeks. Elders and higher are never expelled here.
  int64_t seen = std::max(member.JoinTime, player.Own<GuildVisits>("GuildVisits").LastTime);
  if (member.Job > GuildJob::Member || Time::UnixSeconds() - seen < kLongestAbsence) return;
  SendGuildReminders(player);  // ends the player's last day here, whose rewards come by mail
  WriteGuildLog(guild, Sentence("{0} was expelled after a long absence.", player.data.Name));
  RemoveFromGuild(player, guild, "{0} has given your place away after two weeks without a visit.");
}

void WriteEarlyHistory(UnionData& guild) {
  for (auto& member : guild.Members) {
    bool isFounder = member == guild.Members[0];
    auto deed = isFounder ? "{0} founded the Alliance." : "{0} joined the Alliance.";
    WriteGuildLog(guild, Sentence(deed, member->RoleName), member->JoinTime);
  }
}

void PlayGuildLife(Server& server, GuildLife& life) {
  int64_t now = Time::UnixSeconds();
  bool isFirst = life.PlayedUntil == 0;
  // Limits how much is caught up: after ten days away the last seven are played. If the clock was
  // set back, from lies after now and no visits are played.
  int64_t from = std::max(life.PlayedUntil, now - (isFirst ? kFirstPast : kLongestPast));
  life.PlayedUntil = now;
  for (auto& guild : Guilds(server)) {
    if (isFirst) WriteEarlyHistory(*guild);
    if (HasPlayerAsOfficer(*guild))
      LetRivalsApply(server, life, *guild, from, now);
    else
      LetRivalsReview(server, *guild, now);
    for (auto& member : guild->Members.Copy()) {
      // A join time in the future, as after setting the clock back, would hold up a rival's visits
      // and put off a player's expulsion.
      member->JoinTime = std::min(member->JoinTime, now);
      if (IsRivalId(member->RoleId))
        PlayVisits(*guild, *member, from, now);
      else
        WatchPlayer(server.FindPlayer(member->RoleId), *guild, *member, from);
    }
  }
}

void AwaitGuildLife(Server& server, GuildLife& life) {
  server.After(kLifeTickSeconds, [&server, &life] {
    // The next tick is booked before this one plays, so an exception while playing doesn't end the
    // series. Both references must stay valid as long as the server runs its timers.
    AwaitGuildLife(server, life);
    PlayGuildLife(server, life);
  });
}

Arrival meetGuild([](Player& player) {
  auto awaitsPlayer = [&](auto& guild) { return HasApplied(*guild, player.id); };
  if (player.data.UnionId.empty() && std::ranges::none_of(SavedGuilds(player.server), awaitsPlayer))
    return;
  RunGuildLife(player.server);
  NoteGuildVisit(player);
  SendOwnGuild(player);
  player.server.After(0, [&player] {
    // The guild is looked up when the timer fires, as the player may have none by then.
    if (auto guild = GuildOf(player)) RemindOfApplications(player.server, *guild);
  });
});

// The veteran leads the oldest guild, whose officers each have stepped down by one position.
Veteran veteransGuild([](Player& player) {
  UnionData& guild = *SavedGuilds(player.server)[0];
  // The old leader becomes deputy and deputies become elders, while elders and members stay as
  // they are. This comes before the veteran joins, who would otherwise be lowered too.
  for (auto& member : guild.Members)
    if (member->Job > GuildJob::Elder) --member->Job;
  JoinGuild(player, guild, GuildJob::Leader);
  UnionMembersData& veteran = *guild.Members.back();
  veteran.JoinTime -= 30 * kSecondsOfDay;
  veteran.Donate = 6240;
  veteran.TodayDonate = 60;
});

}  // namespace

void RunGuildLife(Server& server) {
  GuildLife& life = server.Held<GuildLife>("GuildLife");
  PlayGuildLife(server, life);
  if (!std::exchange(life.isRunning, true)) AwaitGuildLife(server, life);
}

void NoteGuildVisit(Player& player) {
  player.Own<GuildVisits>("GuildVisits").LastTime = Time::UnixSeconds();
}

}  // namespace Sandbox
