/*
 * Serves the commands for looking at guilds and for joining, founding and leaving them. Those that
 * list or look up guilds go through LivingGuilds, which first lets guild life catch up with the
 * present. That may admit the player or expel them, so the commands look at the player's UnionId
 * after it and not before. Most replies send the player's own guild as it then stands.
 */
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/guild/Checks.h"
#include "sandbox/handlers/guild/Membership.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Unlocks.h"

// Finding, joining, founding and leaving a guild.
namespace Sandbox {
namespace {

List<Ptr<UnionData>> LivingGuilds(Server& server) {
  RunGuildLife(server);
  return Guilds(server);
}

Ptr<UnionData> RequireGuildWithId(Server& server, const std::string& id) {
  auto guild = FirstWith(&UnionData::Id, id, LivingGuilds(server));
  if (!guild) throw Refusal("No Alliance has this number");
  return guild;
}

void RequireLevel(Player& player, int32_t level) {
  if (player.data.GameData->Level < level)
    throw Refusal(Sentence("You need level {0} for this Alliance", level));
}

void RequireGuildsOpen(Player& player) { RequireLevel(player, UnlockLevelOf(Feature::Guild)); }

Command getSelfUnionData("GetSelfUnionData", [](Player& player) {
  RunGuildLife(player.server);
  // The visit is noted after guild life has run, because an expulsion for long absence is judged
  // by the previous visit. Noted first, this visit would wipe out the absence.
  NoteGuildVisit(player);
  return SendOwnGuild(player);
});

Command getUnionList("GetUnionList", [](Player& player) {
  std::vector<UnionListData> rows;
  for (auto& guild : LivingGuilds(player.server)) {
    // The leader is used below without a null check, so each guild must have a member with this
    // job at all times.
    auto leader = FirstWith(&UnionMembersData::Job, GuildJob::Leader, guild->Members);
    rows.push_back({.Id = guild->Id,
                    .Name = guild->Name,
                    .Logo = guild->Logo,
                    .BattleValue = guild->BattleValue,
                    .RankIndex = guild->RankIndex,
                    .Level = guild->Level,
                    .CurMember = int32_t(guild->Members.size()),
                    .MaxMember = guild->MaxMemberCount,
                    .MinLevel = guild->MinLevel,
                    .IsApply = HasApplied(*guild, player.id),
                    .ClanLeaderName = leader->RoleName});
  }
  return rows;
});

Command getUnionWithId("GetUnionWithId", [](Player& player, std::string id) {
  return GuildAsSeenBy(player, *RequireGuildWithId(player.server, id));
});

// A player who was admitted while the list was open gets that guild, here and by a quick join.
Command applyJoinUnion("ApplyJoinUnion", [](Player& player, std::string id) {
  RequireGuildsOpen(player);
  auto guild = RequireGuildWithId(player.server, id);
  // Looking up the guild has run guild life, which may just have accepted an earlier application.
  // Such a player skips the checks and simply gets the guild they are in.
  if (player.data.UnionId.empty()) {
    RequireLevel(player, guild->MinLevel);
    if (!HasFreeSeat(*guild)) throw Refusal("This Alliance is full");
    ApplyToGuild(player, *guild);
  }
  return SendOwnGuild(player);
});

Command quickJoinUnion("QuickJoinUnion", [](Player& player) {
  RequireGuildsOpen(player);
  for (auto& guild : LivingGuilds(player.server)) {
    bool admits =
        guild->IsAutoJoin && HasFreeSeat(*guild) && player.data.GameData->Level >= guild->MinLevel;
    // UnionId is tested again for each guild, so the first that admits the player is the one they
    // join and the rest of the loop does nothing.
    if (admits && player.data.UnionId.empty()) AdmitToGuild(player, *guild);
  }
  if (player.data.UnionId.empty()) throw Refusal("No Alliance has a free place");
  return SendOwnGuild(player);
});

Command createUnion("CreateUnion", [](Player& player, std::string name, int32_t logo,
                                      std::string slogan, int32_t minLevel, int32_t isAutoJoin) {
  RequireGuildsOpen(player);
  CheckGuildName(player.server, name);
  CheckGuildFlag(logo);
  CheckGuildText(slogan, GuildLimits::kSlogan);
  CheckJoinSettings(minLevel, isAutoJoin);
  // Runs before the guild exists: the first run ever writes an early history for the guilds it
  // finds, and would log the founding of this one a second time. The checks above come earlier
  // still, so a refused request founds nothing.
  RunGuildLife(player.server);
  auto guild = FoundGuild(player, name, logo);
  guild->Slogan = slogan;
  guild->MinLevel = minLevel;
  guild->IsAutoJoin = isAutoJoin == 1;
  WriteGuildLog(*guild, Sentence("{0} founded the Alliance.", player.data.Name));
  CountProgress(player, TaskTypeEnum::CreatOrEnterUnion);
  return SendOwnGuild(player);
});

Command leaveUnion("LeaveUnion", [](Player& player) {
  auto guild = RequireGuild(player);
  // A leader can't just leave, as the guild would be without one. They appoint a successor or
  // disband the guild.
  if (guild->FindMember(player.id)->Job == GuildJob::Leader)
    throw Refusal("Hand over the leadership first");
  WriteGuildLog(*guild, Sentence("{0} left the Alliance.", player.data.Name));
  LeaveGuild(player);
  return true;
});

Command dismissUnion("DismissUnion", [](Player& leader) {
  auto guild = RequireGuild(leader, GuildJob::Leader);
  // Loops over a copy because each removal changes the member list. The leader is skipped here and
  // leaves last, when the others are out.
  for (auto& member : guild->Members.Copy())
    if (member->RoleId != leader.id)
      RemoveFromGuild(leader.server.FindPlayer(member->RoleId), *guild, "{0} has been disbanded.");
  LeaveGuild(leader);
  return true;
});

}  // namespace
}  // namespace Sandbox
