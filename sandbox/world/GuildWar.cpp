/*
 * Works out the timetable of the guild war from the clock alone, and answers questions about an
 * event from its record: who is in it, who leads and what a guild's card shows. Stage times follow
 * from the event's number, and a moment is found by comparing the time with the ends of the
 * stages. Other code registers listeners here, which are told when an event is decided and when it
 * closes.
 */
#include "sandbox/world/GuildWar.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Time.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/AllianceWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox::GuildWar {
namespace {

using DezariDozeror::DTO::DKUnionInfo;
using DezariDozeror::DTO::MemberDataForPlayer;

constexpr int64_t kSignUpSeconds = 600;
constexpr int64_t kGroupingSeconds = 180, kBattleSeconds = 1500, kStatisticSeconds = 120;
// A round takes 1800 seconds. Sign-up and three rounds make 6000 of the event's 7200, which leaves
// 1200 for the distribution. Longer stages shorten that.
constexpr int64_t kRoundSeconds = kGroupingSeconds + kBattleSeconds + kStatisticSeconds;

// The list is made at first use, so a listener constructed during static initialization finds it
// ready, whatever the order of the files.
std::vector<std::function<void(Server&, const Event&)>>& EndListeners() {
  static std::vector<std::function<void(Server&, const Event&)>> listeners;
  return listeners;
}

std::vector<CloseListener::Hear>& CloseListeners() {
  static std::vector<CloseListener::Hear> listeners;
  return listeners;
}

// Other servers keep no records here, so what a card shows of their guilds is made up.
Ptr<UnionData> ForeignGuildRecord(const WarGuild& guild) {
  constexpr int32_t kLevel = 5, kMinLevel = 1, kSeats = 30;
  auto record = New<UnionData>();
  record->Id = guild.id;
  record->Name = guild.name;
  record->Logo = guild.logo;
  record->Slogan = Sentence("For {0}!", guild.serverName);
  record->Level = kLevel;
  record->MinLevel = kMinLevel;
  record->MaxMemberCount = kSeats;
  for (auto& id : guild.members) {
    auto member = New<UnionMembersData>();
    member->RoleId = id;
    // The first member becomes the leader and each further one ranks a step lower, down to a plain
    // member. The order of `guild.members` therefore matters.
    member->Job = std::max(GuildJob::Member, GuildJob::Leader - int32_t(record->Members.size()));
    record->Members.push_back(member);
  }
  return record;
}

}  // namespace

// Each stage ends in the second in which the next one starts. Event 10 starts at 72000. Its second
// round groups from 74400, fights from 74580 and counts from 76080 to 76200, and the distribution
// runs from 78000 to 79200.
Period StageTimes(int64_t event, Stage stage, int32_t round) {
  int64_t start = event * kEventSeconds;
  int64_t grouping = start + kSignUpSeconds + (round - 1) * kRoundSeconds;
  int64_t battle = grouping + kGroupingSeconds;
  switch (stage) {
    case Stage::SignUp: return {event, start, start + kSignUpSeconds};
    case Stage::Grouping: return {event, grouping, battle};
    case Stage::Battle: return {event, battle, battle + kBattleSeconds};
    case Stage::Statistic: return {event, battle + kBattleSeconds, grouping + kRoundSeconds};
    case Stage::Distribute: break;
  }
  return {event, start + kSignUpSeconds + kRounds * kRoundSeconds, start + kEventSeconds};
}

// Goes through the stages in the order of time and takes the first that hasn't ended. An end
// already belongs to the next stage: 74580 is the battle of round 2 in event 10, no longer its
// grouping.
Moment MomentAt(int64_t time) {
  int64_t event = time / kEventSeconds;
  if (time < StageTimes(event, Stage::SignUp).end) return {event, 0, Stage::SignUp};
  for (int32_t round = 1; round <= kRounds; ++round)
    for (Stage stage : {Stage::Grouping, Stage::Battle, Stage::Statistic})
      if (time < StageTimes(event, stage, round).end) return {event, round, stage};
  return {event, kRounds, Stage::Distribute};
}

Moment Now() { return MomentAt(Time::UnixSeconds()); }

std::string NameOfArea(int32_t area) {
  constexpr const char* kNames[] = {"Edge", "Center", "Outside"};
  return area < kEdge || area > kOutside ? "" : kNames[area - kEdge];
}

int32_t RankPointsFor(int32_t area, int32_t place) {
  // The rows follow `Area` from `kEdge` on and the columns the places from 1, so the second guild
  // in the centre gets 80.
  constexpr int32_t kPoints[][kGuildsOfGroup] = {
      {70, 55, 40, 30}, {100, 80, 65, 50}, {45, 35, 25, 15}};
  // A place of 0, as in a fresh `RoundResult`, earns nothing.
  if (area < kEdge || area > kOutside || place < 1 || place > kGuildsOfGroup) return 0;
  return kPoints[area - kEdge][place - 1];
}

int32_t Guild::RankPoints() const {
  int32_t sum = 0;
  for (auto& round : Rounds) sum += round.RankPoint;
  return sum;
}

int32_t Guild::DragonPoints() const {
  int32_t sum = 0;
  for (auto& round : Rounds) sum += round.DragonPoint;
  return sum;
}

// The pointer leads into the event's own vector, so it holds only until `Guilds` changes. The same
// goes for the members and groups below.
const Guild* Event::FindGuild(const std::string& id) const {
  auto guild = std::ranges::find(Guilds, id, &Guild::Id);
  return guild == Guilds.end() ? nullptr : &*guild;
}

const Member* Event::FindMember(const std::string& roleId) const {
  auto member = std::ranges::find(Members, roleId, &Member::RoleId);
  return member == Members.end() ? nullptr : &*member;
}

const Group* Event::GroupOf(const std::string& guildId) const {
  for (auto& group : Groups)
    if (std::ranges::count(group.GuildIds, guildId)) return &group;
  return nullptr;
}

std::vector<const Guild*> Event::GuildStandings() const {
  std::vector<const Guild*> standings;
  for (auto& guild : Guilds) standings.push_back(&guild);
  // Later values count only when the earlier ones are equal. Guilds equal in all three keep their
  // order in the event.
  std::ranges::stable_sort(standings, std::greater(), [](const Guild* guild) {
    return std::tuple(guild->RankPoints(), guild->DragonPoints(), guild->Power);
  });
  return standings;
}

std::vector<const Member*> Event::MemberStandings() const {
  std::vector<const Member*> standings;
  for (auto& member : Members)
    if (member.Score > 0) standings.push_back(&member);
  std::ranges::stable_sort(standings, std::greater(), [](const Member* member) {
    return std::pair(member->Score, member->Power);
  });
  return standings;
}

std::string GuildIdOf(Player& player) { return player.data.UnionId; }

Ptr<DKUnionInfo> GuildCard(Server& server, const std::string& guildId) {
  WarGuild guild = FindWarGuild(server, guildId);
  // An unknown guild comes back with an empty id.
  if (guild.id.empty()) throw Refusal("No such Alliance");
  // Guilds of this server have a saved record; for the others one is made up.
  Ptr<UnionData> record = FirstWith(&UnionData::Id, guildId, SavedGuilds(server));
  if (!record) record = ForeignGuildRecord(guild);

  auto card = New<DKUnionInfo>();
  card->ServerId = guild.serverId;
  card->ServerName = guild.serverName;
  card->UnionId = guild.id;
  card->Name = guild.name;
  card->Logo = guild.logo;
  card->BattleValue = guild.power;
  card->Slogan = Localized(record->Slogan);
  card->Level = record->Level;
  card->MinLevel = record->MinLevel;
  card->IsAutoJoin = record->IsAutoJoin;
  card->RankIndex = record->RankIndex;
  card->MaxMemberCount = record->MaxMemberCount;
  for (auto& saved : record->Members) {
    auto member = New<MemberDataForPlayer>();
    // JSON carries the saved member over into the card's own type. The looks and the donation are
    // set afterwards, so that they prevail over what was copied.
    Json::Read(Json::Write(saved), *member);
    FillFace(*member, FindCharacter(server, saved->RoleId));
    member->TotalDonate = saved->Donate;
    // The card's experience is the sum of what its present members have donated.
    card->TotalExp += saved->Donate;
    card->Members.push_back(member);
  }
  return card;
}

// Makes a new record at each call, so changes to it are not kept.
Ptr<UnionData> ForeignGuildOf(Player& rival) {
  if (!IsRivalId(rival.id) || rival.data.ServerId == Server::kId) return nullptr;
  for (const WarGuild& guild : WarGuilds(rival.server))
    if (std::ranges::count(guild.members, rival.id)) return ForeignGuildRecord(guild);
  return nullptr;
}

EndListener::EndListener(std::function<void(Server&, const Event&)> hear) {
  EndListeners().push_back(std::move(hear));
}

void EndListener::TellAll(Server& server, const Event& event) {
  for (auto& hear : EndListeners()) hear(server, event);
}

CloseListener::CloseListener(Hear hear) { CloseListeners().push_back(std::move(hear)); }

// A visitor hears from all listeners before the next one's turn. The loop runs over the event's
// own list, so a listener must not add visitors to this event.
void CloseListener::TellAll(Server& server, const Event& event) {
  for (auto& id : event.Visitors)
    for (auto& hear : CloseListeners()) hear(server.FindPlayer(id), event, DayOfEvent(event));
}

// Steps back from today to the day whose midnight is not after the start of the distribution. If
// that began at 23:50 and it is now 00:10, the result is yesterday. For a start still to come it
// is never later than today.
int64_t DayOfEvent(const Event& event) {
  int64_t start = StageTimes(event.Number, Stage::Distribute).start;
  int64_t day = Today().number;
  while (TimeOnDay(day, 0, 0) > start) --day;
  return day;
}

}  // namespace Sandbox::GuildWar
