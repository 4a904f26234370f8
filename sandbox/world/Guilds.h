#pragma once

#include <string>

#include "records/guild/Guild.h"

// The server's guilds, at first a few of rivals. They are saved as the records that the client
// gets, so what a handler changes in one lasts. Limits and rights are for handlers to check.
namespace Sandbox {

class Player;
class Server;

enum GuildJob : int32_t { kMember, kElder, kDeputy, kLeader };

// The strongest first, with the members' faces, `BattleValue` and `RankIndex` up to date.
List<Ptr<UnionData>> Guilds(Server& server);
Ptr<UnionData> GuildOf(Player& player);  // none without a guild

Ptr<UnionData> FoundGuild(Player& leader, const std::string& name, int32_t logo);
// Both refuse when the player is already in a guild, or is in none.
void JoinGuild(Player& player, UnionData& guild, GuildJob job = kMember);
// A guild ends with its last member, and its longest-serving one follows a leader who leaves.
void LeaveGuild(Player& player);

}  // namespace Sandbox
