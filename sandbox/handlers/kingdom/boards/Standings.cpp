#include "sandbox/handlers/kingdom/boards/Standings.h"

#include <algorithm>

#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox::GuildWar {
namespace {

using DezariDozeror::DTO::PointDetail;

// One reply serves the three scopes, each of which reads its own fields.
struct GuildBoard {
  Ptr<DKUnionRankInfo> YourRank;
  List<Ptr<DKUnionRankInfo>> UnionRank = kEmpty;
  Map<std::string, List<Ptr<DKUnionRankInfo>>> UnionRanking;
  FIELDS(YourRank, UnionRank, UnionRanking)
};

template <class Entry>
int32_t PlaceAmong(const std::vector<const Entry*>& standings, const Entry* entry) {
  auto found = std::ranges::find(standings, entry);
  return found == standings.end() ? 0 : int32_t(found - standings.begin()) + 1;
}

// Returns the first index of a page, which counts from 1, and the one after its last.
std::pair<size_t, size_t> PageOf(size_t count, int32_t pageSize, int32_t page) {
  if (pageSize < 1 || page < 1) throw Refusal("No such page");
  size_t first = size_t(pageSize) * size_t(page - 1);
  return {std::min(first, count), std::min(first + size_t(pageSize), count)};
}

Ptr<DKUnionRankInfo> GuildRow(const Guild& guild, int32_t points, int32_t place) {
  return New<DKUnionRankInfo>(guild.Id, guild.Name, guild.ServerId, guild.ServerName, points, place,
                              place, guild.Power, guild.Logo);
}

Ptr<DKPlayerRankInfo> MemberRow(Server& server, const Member& member, int32_t place) {
  return New<DKPlayerRankInfo>(member.RoleId, FindCharacter(server, member.RoleId).data.Name,
                               member.ServerId, NameOfServer(member.ServerId), member.GuildId,
                               member.Score, place, place);
}

// Within a group the dragon points of its round count.
List<Ptr<DKUnionRankInfo>> RowsOfGroup(const Event& event, const Group& group) {
  List<Ptr<DKUnionRankInfo>> rows = kEmpty;
  for (auto& id : group.GuildIds)
    if (const Guild* guild = event.FindGuild(id); guild && !guild->Rounds.empty())
      rows.push_back(
          GuildRow(*guild, guild->Rounds.back().DragonPoint, guild->Rounds.back().Place));
  return rows;
}

// A day's ranking is that of its latest event.
Command getGuildRanking("DKGetUnionRanking",
                        [](Player& player, std::string scope, int32_t pageSize, int32_t page) {
                          if (scope != "all" && scope != "day" && scope != "group")
                            throw Refusal("No such ranking");
                          const Event& event = VisitEvent(player);
                          GuildBoard board;
                          if (scope == "group") {
                            for (const Group& group : event.Groups)
                              board.UnionRanking[group.Id] = RowsOfGroup(event, group);
                            return board;
                          }
                          auto guilds = RankedGuilds(event);
                          auto [first, end] = PageOf(guilds.size(), pageSize, page);
                          for (size_t index = first; index < end; ++index)
                            board.UnionRank.push_back(GuildRow(
                                *guilds[index], guilds[index]->RankPoints(), int32_t(index) + 1));
                          board.YourRank = StandingOfGuild(event, GuildIdOf(player));
                          return board;
                        });

Command getPlayerRanking("DKGetPlayerRanking", [](Player& player, int32_t pageSize, int32_t page) {
  const Event& event = VisitEvent(player);
  DezariDozerorRankData board{StandingOfMember(player.server, event, player.id), kEmpty};
  auto members = event.MemberStandings();
  auto [first, end] = PageOf(members.size(), pageSize, page);
  for (size_t index = first; index < end; ++index)
    board.PlayerRank.push_back(MemberRow(player.server, *members[index], int32_t(index) + 1));
  return board;
});

Command getPointDetail("DKGetUnionPointDetail", [](Player& player, std::string guildId) {
  const Guild* guild = VisitEvent(player).FindGuild(guildId);
  if (!guild) throw Refusal("This Alliance doesn't take part");
  List<Ptr<PointDetail>> rounds = kEmpty;
  for (const RoundResult& result : guild->Rounds)
    rounds.push_back(New<PointDetail>(int32_t(rounds.size()) + 1, result.Place, result.DragonPoint,
                                      result.RankPoint));
  return rounds;
});

Command getLeader("DKGetLeader", [](Player& player, std::string guildId) {
  auto card = GuildCard(player.server, guildId);
  for (auto& member : card->Members) {
    if (member->Job != GuildJob::Leader) continue;
    if (auto standing = StandingOfMember(player.server, VisitEvent(player), member->RoleId))
      return standing;
    return New<DKPlayerRankInfo>(member->RoleId, member->RoleName, card->ServerId, card->ServerName,
                                 guildId);
  }
  throw Refusal("This Alliance has no leader");
});

}  // namespace

std::vector<const Guild*> RankedGuilds(const Event& event) {
  auto guilds = event.GuildStandings();
  std::erase_if(guilds, [](const Guild* guild) { return guild->Rounds.empty(); });
  return guilds;
}

Ptr<DKUnionRankInfo> StandingOfGuild(const Event& event, const std::string& guildId) {
  const Guild* guild = event.FindGuild(guildId);
  if (!guild) return nullptr;
  return GuildRow(*guild, guild->RankPoints(), PlaceAmong(RankedGuilds(event), guild));
}

Ptr<DKPlayerRankInfo> StandingOfMember(Server& server, const Event& event,
                                       const std::string& roleId) {
  const Member* member = event.FindMember(roleId);
  if (!member) return nullptr;
  return MemberRow(server, *member, PlaceAmong(event.MemberStandings(), member));
}

}  // namespace Sandbox::GuildWar
