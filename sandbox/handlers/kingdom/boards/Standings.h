#pragma once

#include "sandbox/world/GuildWar.h"

// The places of an event, which the rankings show and the prizes follow. A place of 0 is none.
namespace Sandbox::GuildWar {

// Guilds are ranked from their first round on.
std::vector<const Guild*> RankedGuilds(const Event& event);
// Both are absent for somebody who doesn't take part.
Ptr<DKUnionRankInfo> StandingOfGuild(const Event& event, const std::string& guildId);
Ptr<DKPlayerRankInfo> StandingOfMember(Server& server, const Event& event,
                                       const std::string& roleId);

}  // namespace Sandbox::GuildWar
