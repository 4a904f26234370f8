#pragma once

#include <string>

#include "sandbox/world/Guilds.h"

// Applications, admissions and expulsions, whether a player or a rival decides on them.
namespace Sandbox {

bool HasFreeSeat(const UnionData& guild);
bool HasApplied(const UnionData& guild, const std::string& roleId);

// A guild that needs no review admits at once; any other keeps the application.
void ApplyToGuild(Player& applicant, UnionData& guild, int64_t time = Time::UnixSeconds());
void AdmitToGuild(Player& applicant, UnionData& guild, int64_t time = Time::UnixSeconds());
// An officer's answers to an application. A player learns of both by mail.
void AcceptApplication(Player& applicant, UnionData& guild, int64_t time = Time::UnixSeconds());
void RejectApplication(Player& applicant, UnionData& guild);
// Takes a member out who didn't ask for it. `reason` ends a sentence that begins with the guild's
// name.
void RemoveFromGuild(Player& member, const UnionData& guild, const char* reason);
// Lights the red point of the officers while applications wait.
void RemindOfApplications(Server& server, const UnionData& guild);

// Plays what the rivals have done in their guilds since the last call, and goes on doing so.
void RunGuildLife(Server& server);
// Rivals expel a player who hasn't looked in for two weeks.
void NoteGuildVisit(Player& player);

}  // namespace Sandbox
