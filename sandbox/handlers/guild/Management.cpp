/*
 * Carries out what officers decide: the guild's name, flag, texts and entry rules, its positions,
 * expulsions and applications. Each command starts with RequireGuild and the lowest position that
 * may use it, then checks the input before it changes anything. Commands about members and
 * applicants reply with the whole guild, while most simple edits reply true because the client
 * applies them itself.
 */
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/guild/Checks.h"
#include "sandbox/handlers/guild/Membership.h"
#include "sandbox/world/Items.h"

// What a guild's officers decide.
namespace Sandbox {
namespace {

// The client changes only that field in the record that it holds, and so does the player's state.
template <class Value>
void SetGuildField(Player& officer, UnionData& guild, Value UnionData::* field,
                   const Value& value) {
  guild.*field = value;
  // The player's state holds a record of its own beside the guild's, or none at all. Without this
  // write it would keep the old value after the edit.
  if (auto& held = officer.data.SelfUnionData) *held.*field = value;
}

Command modifyUnionName("ModifyUnionName", [](Player& player, std::string name) {
  auto guild = RequireGuild(player, GuildJob::Leader);
  // Comes before the payment, so a name that is refused costs no gems.
  CheckGuildName(player.server, name);
  Pay(player, {{Props::Gems, GuildLimits::kRenamePrice}});
  SetGuildField(player, *guild, &UnionData::Name, name);
  WriteGuildLog(*guild, Sentence("{0} named the Alliance {1}.", player.data.Name, name));
  return true;
});

Command modifyUnionLogo("ModifyUnionLogo", [](Player& player, int32_t logo) {
  auto guild = RequireGuild(player, GuildJob::Leader);
  CheckGuildFlag(logo);
  SetGuildField(player, *guild, &UnionData::Logo, logo);
  WriteGuildLog(*guild, Sentence("{0} raised a new flag.", player.data.Name));
  return true;
});

Command modifyUnionSlogan("ModifyUnionSlogan", [](Player& player, std::string text) {
  auto guild = RequireGuild(player, GuildJob::Deputy);
  CheckGuildText(text, GuildLimits::kSlogan);
  SetGuildField(player, *guild, &UnionData::Slogan, text);
  return true;
});

Command modifyUnionAnnouncement("ModifyUnionAnnouncement", [](Player& player, std::string text) {
  auto guild = RequireGuild(player, GuildJob::Deputy);
  CheckGuildText(text, GuildLimits::kAnnouncement);
  SetGuildField(player, *guild, &UnionData::Announcement, text);
  return true;
});

Command modifyUnionApplySetting("ModifyUnionApplySetting", [](Player& player, int32_t minLevel,
                                                              int32_t isAutoJoin) {
  auto guild = RequireGuild(player, GuildJob::Deputy);
  CheckJoinSettings(minLevel, isAutoJoin);
  SetGuildField(player, *guild, &UnionData::MinLevel, minLevel);
  SetGuildField(player, *guild, &UnionData::IsAutoJoin, isAutoJoin == 1);
  return GuildAsSeenBy(player, *guild);
});

Ptr<UnionMembersData> RequireJunior(const UnionData& guild, const UnionMembersData& officer,
                                    const std::string& roleId) {
  auto member = guild.FindMember(roleId);
  if (!member) throw Refusal("This player is no member");
  // The position must be strictly lower, which also keeps officers from acting on their equals or
  // on themselves. A deputy can therefore reach elders and members, and the leader everyone else.
  if (member->Job >= officer.Job) throw Refusal("Only officers can do this");
  return member;
}

Command appointUnionJob("AppointUnionJob", [](Player& player, std::string roleId, int32_t job) {
  constexpr const char* kPromotions[] = {"{0} made {1} a member.", "{0} made {1} an elder.",
                                         "{0} made {1} vice leader.", "{0} made {1} leader."};
  auto guild = RequireGuild(player, GuildJob::Deputy);
  auto officer = guild->FindMember(player.id);
  auto member = RequireJunior(*guild, *officer, roleId);
  // The position comes with the command and later picks the text from kPromotions, so this range
  // check also keeps that index within the array.
  if (job < GuildJob::Member || job > GuildJob::Leader) throw Refusal("No such position");
  // Deputies may appoint up to elder. Making a deputy or a new leader is left to the leader.
  if (job >= GuildJob::Deputy && officer->Job < GuildJob::Leader)
    throw Refusal("Only officers can do this");
  // Has to come before the count below: naming an elder an elder again while all elder places are
  // taken would otherwise be refused. It also keeps an empty change out of the log.
  if (job == member->Job) return SendOwnGuild(player);
  if ((job == GuildJob::Deputy && guild->CountWithJob(job) >= GuildLimits::kDeputies) ||
      (job == GuildJob::Elder && guild->CountWithJob(job) >= GuildLimits::kElders))
    throw Refusal("This position is filled");

  // The old leader steps down to plain member in the same command that raises the new one, so the
  // guild keeps exactly one leader. No deputy or elder place is needed for them.
  if (job == GuildJob::Leader) officer->Job = GuildJob::Member;
  member->Job = job;
  WriteGuildLog(*guild, Sentence(kPromotions[job], officer->RoleName, member->RoleName));
  return SendOwnGuild(player);
});

Command kickUnionMember("KickUnionMember", [](Player& player, std::string roleId) {
  auto guild = RequireGuild(player, GuildJob::Deputy);
  auto member = RequireJunior(*guild, *guild->FindMember(player.id), roleId);
  // The log names the officer and the member, and is written while the member still belongs to the
  // guild.
  WriteGuildLog(*guild, Sentence("{0} expelled {1}.", player.data.Name, member->RoleName));
  RemoveFromGuild(player.server.FindPlayer(roleId), *guild, "{0} has expelled you.");
  return SendOwnGuild(player);
});

// An application that has ended meanwhile is no error: the reply's record takes it off the screen.
Command passUnionJoinApply("PassUnionJoinApply", [](Player& player, std::string roleId) {
  auto guild = RequireGuild(player, GuildJob::Elder);
  if (!HasFreeSeat(*guild)) throw Refusal("The Alliance is full");
  // Checked again here because the officer's screen may be out of date: the application may have
  // been accepted, rejected or withdrawn since.
  if (HasApplied(*guild, roleId)) AcceptApplication(player.server.FindPlayer(roleId), *guild);
  return SendOwnGuild(player);
});

Command rejectUnionJoinApply("RejectUnionJoinApply", [](Player& player, std::string roleId) {
  auto guild = RequireGuild(player, GuildJob::Elder);
  if (HasApplied(*guild, roleId)) RejectApplication(player.server.FindPlayer(roleId), *guild);
  return SendOwnGuild(player);
});

Command allPassUnionJoinApply("AllPassUnionJoinApply", [](Player& player) {
  auto guild = RequireGuild(player, GuildJob::Elder);
  if (!HasFreeSeat(*guild)) throw Refusal("The Alliance is full");
  // Takes the first application until the list or the free places run out, so with two places and
  // five applicants the first two get in and three go on waiting. The loop ends because accepting
  // takes the application off the list.
  while (!guild->Applies.empty() && HasFreeSeat(*guild))
    AcceptApplication(player.server.FindPlayer(guild->Applies[0]->RoleId), *guild);
  return SendOwnGuild(player);
});

Command allRejectUnionJoinApply("AllRejectUnionJoinApply", [](Player& player) {
  auto guild = RequireGuild(player, GuildJob::Elder);
  // Here too each turn must shorten the list. Free places don't matter, so this also works when
  // the guild is full.
  while (!guild->Applies.empty())
    RejectApplication(player.server.FindPlayer(guild->Applies[0]->RoleId), *guild);
  return SendOwnGuild(player);
});

}  // namespace
}  // namespace Sandbox
