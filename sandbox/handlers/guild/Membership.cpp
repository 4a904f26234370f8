/*
 * Takes players into guilds and out of them, and keeps the applications that wait in between.
 * ApplyToGuild either admits at once or stores an application; accepting one ends in the same
 * AdmitToGuild, so joining, log entry and progress are handled in one place. None of these steps
 * looks at the number of seats: HasFreeSeat answers that separately.
 */
#include "sandbox/handlers/guild/Membership.h"

#include "foundation/config/Enums.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

void SendGuildMail(Player& player, const UnionData& guild, const char* title, const char* news) {
  SendMail(player, {.title = title, .content = Sentence(news, guild.Name), .sender = guild.Name});
}

}  // namespace

bool HasFreeSeat(const UnionData& guild) {
  return int32_t(guild.Members.size()) < guild.MaxMemberCount;
}

bool HasApplied(const UnionData& guild, const std::string& roleId) {
  return bool(FirstWith(&UnionApplyData::RoleId, roleId, guild.Applies));
}

void ApplyToGuild(Player& applicant, UnionData& guild, int64_t time) {
  if (guild.IsAutoJoin) return AdmitToGuild(applicant, guild, time);
  // A second application by the same role changes nothing: the first keeps its time, and the
  // officers aren't reminded again.
  if (HasApplied(guild, applicant.id)) return;
  auto application = New<UnionApplyData>();
  application->RoleId = applicant.id;
  application->ApplyTime = time;
  guild.Applies.push_back(application);
  RemindOfApplications(applicant.server, guild);
}

void AdmitToGuild(Player& applicant, UnionData& guild, int64_t time) {
  JoinGuild(applicant, guild);
  // Relies on JoinGuild having put the new member at the end of the list, so nothing may come
  // between the two lines.
  guild.Members.back()->JoinTime = time;
  WriteGuildLog(guild, Sentence("{0} joined the Alliance.", applicant.data.Name), time);
  // Rivals get the membership and the log entry, but visits and task progress are kept for players
  // alone.
  if (IsRivalId(applicant.id)) return;
  NoteGuildVisit(applicant);
  CountProgress(applicant, TaskTypeEnum::CreatOrEnterUnion);
}

void AcceptApplication(Player& applicant, UnionData& guild, int64_t time) {
  AdmitToGuild(applicant, guild, time);
  applicant.Push("UpdateUnionStatus", true);
  SendGuildMail(applicant, guild, "Welcome to the Alliance", "{0} has accepted your application.");
}

void RejectApplication(Player& applicant, UnionData& guild) {
  // Erases all entries of this role. If there is none, just the mail goes out.
  std::erase_if(guild.Applies.Edit(), [&](auto& entry) { return entry->RoleId == applicant.id; });
  SendGuildMail(applicant, guild, "Your application", "{0} has no place for you at present.");
}

void RemoveFromGuild(Player& member, const UnionData& guild, const char* reason) {
  SendGuildMail(member, guild, "You have left the Alliance", reason);
  LeaveGuild(member);
  member.Push("UpdateUnionStatus", false);
}

void RemindOfApplications(Server& server, const UnionData& guild) {
  if (guild.Applies.empty()) return;
  for (auto& member : guild.Members)
    if (member->Job >= GuildJob::Elder)
      LightDot(server.FindPlayer(member->RoleId), EBadgeIDEnum::UNION_APPLIES);
}

}  // namespace Sandbox
