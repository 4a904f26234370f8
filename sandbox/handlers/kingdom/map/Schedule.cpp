#include <algorithm>

#include "records/Activities.h"
#include "sandbox/Handler.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

using namespace DezariDozeror::DTO;

Ptr<RangeTimestamp> RangeOf(Stage stage, int32_t round = 0) {
  Period times = StageTimes(Now().event, stage, round);
  return New<RangeTimestamp>(times.start, times.end);
}

Ptr<RoundInfo> DescribeRound(int32_t number, const Guild* guild, bool isPlayerBarred) {
  auto round = New<RoundInfo>();
  round->Round = number;
  round->RoundTimeInfo =
      New<RoundTimeInfo>(RangeOf(Stage::Grouping, number), RangeOf(Stage::Battle, number),
                         RangeOf(Stage::Statistic, number));
  round->BattleTimestamp = New<RangeTimestamp>();
  if (!guild || guild->Rounds.size() < size_t(number)) return round;
  const RoundResult& result = guild->Rounds[number - 1];
  round->Area = NameOfArea(result.Area);
  const RangeTimestamp& battle = *round->RoundTimeInfo->StageBattle;
  int64_t outSince = isPlayerBarred ? battle.StartTimestamp : result.EliminatedAt;
  if (outSince) *round->BattleTimestamp = {outSince, battle.EndTimestamp};
  return round;
}

// The main screen asks at each login. It needs only the times, for which no battle is played.
Command getSchedule("DKGetScheduleDetails", [](Player& player) {
  ScheduleDetails schedule;
  if (GuildIdOf(player).empty()) return schedule;
  const Event* event = HasVisited(player) ? &CurrentEvent(player.server) : nullptr;
  const Guild* guild = event ? event->FindGuild(GuildIdOf(player)) : nullptr;
  int32_t barredRound = event && HasFoughtForOtherGuild(player) ? event->Round : 0;
  schedule.RegisterTime = RangeOf(Stage::SignUp);
  schedule.DistributeTime = RangeOf(Stage::Distribute);
  for (int32_t round = 1; round <= kRounds; ++round)
    schedule.Rounds.push_back(DescribeRound(round, guild, round == barredRound));
  for (int32_t area : {kEdge, kCenter, kOutside})
    for (int32_t place = 1; place <= kGuildsOfGroup; ++place)
      schedule.Areas.push_back(
          New<DezariDozerorArea>(area, place, place, RankPointsFor(area, place)));
  return schedule;
});

Command getEventInfo("DKGetEventInfo", [](Player&) { return EventInfoData(); });

Command getGroups("DKGetGroups", [](Player& player) {
  const Event& event = VisitEvent(player);
  GroupIdsResponse reply{kEmpty, ""};
  for (const Group& group : event.Groups)
    reply.Groups.push_back(New<DKGroup>(group.Id, NameOfArea(group.Area)));
  if (const Group* own = event.GroupOf(GuildIdOf(player))) reply.Me = own->Id;
  return reply;
});

Command getGroupGuilds("DKGetGroupUnion", [](Player& player, std::string groupId) {
  for (const Group& group : VisitEvent(player).Groups)
    if (group.Id == groupId) return group.GuildIds;
  throw Refusal("No such group");
});

Command getJoinedGuilds("DKGetJoinedUnions", [](Player& player) {
  std::vector<std::string> ids;
  for (const Guild& guild : VisitEvent(player).Guilds) ids.push_back(guild.Id);
  return ids;
});

Command getJoinedServers("DKGetJoinedServers", [](Player& player) {
  std::vector<std::string> names;
  for (const Guild& guild : VisitEvent(player).Guilds)
    if (!std::ranges::count(names, guild.ServerName)) names.push_back(guild.ServerName);
  std::ranges::sort(names);
  return names;
});

// Those of the own guild.
Command getJoinedPlayers("DKGetJoinedPlayers", [](Player& player) {
  List<Ptr<PlayerInfo>> players = kEmpty;
  for (const Member& member : VisitEvent(player).Members)
    if (!member.GuildId.empty() && member.GuildId == GuildIdOf(player))
      players.push_back(New<PlayerInfo>(member.RoleId, member.GuildId, member.ServerId));
  return players;
});

Command getGuildCard("DKGetUnionInfo", [](Player& player, std::string guildId) {
  return GuildCard(player.server, guildId);
});

}  // namespace
}  // namespace Sandbox::GuildWar
