#pragma once

#include <functional>
#include <string>

#include "records/guild/Guild.h"
#include "sandbox/world/Items.h"

// The server's guilds, at first a few of rivals. They are saved as records of the kind that the
// client gets, so what a handler changes in one lasts. Limits and rights are for handlers to check.
// A member whose `LastOnlineTime` is 0 is online now.
namespace Sandbox {

class Player;
class Server;

// The strongest first, with `RankIndex`, `BattleValue` and the members' names and power up to date.
List<Ptr<UnionData>> Guilds(Server& server);
// These two also bring the members' faces up to date.
Ptr<UnionData> GuildOf(Player& player);  // none without a guild
// Refuses a player who has no guild, or a lower position in it.
Ptr<UnionData> RequireGuild(Player& player, int32_t leastJob = GuildJob::Member);
// The saved records as they are, in the order of their founding. This doesn't make the rivals.
const List<Ptr<UnionData>>& SavedGuilds(Server& server);

// Whether the rival with this index is in a guild, or was when the server began.
bool HasOrHadGuild(Player& rival, int index);

// A feature's share of the record that a member gets, such as the trader's time. It fills a copy.
struct GuildShare {
  explicit GuildShare(std::function<void(Player& member, UnionData& copy)> fill);
};
// A copy for a reply, with `SelfJob`, `IsApply` and, for a member, the features' shares. Only
// members see the notice and the log, and only officers the applications.
Ptr<UnionData> GuildAsSeenBy(Player& viewer, const UnionData& guild);
// The same of the own guild, or none, for a reply that the client stores as `SelfUnionData`.
Ptr<UnionData> SendOwnGuild(Player& player);

// What a member could claim in the guild is mailed when he leaves it. `take` marks it as claimed
// and returns it. Letters of the same feature are joined.
struct LeavingPayout {
  using Take = std::function<Items(Player& member, UnionData& guild)>;
  LeavingPayout(const char* feature, Take take);
};

// The log keeps its last entries, in the order of their times.
void WriteGuildLog(UnionData& guild, const std::string& text, int64_t time = Time::UnixSeconds());
// Adds to a member's contribution and to the guild's experience, which may raise its level. A
// rival contributes about 200 points a day.
void Contribute(UnionData& guild, const std::string& roleId, int32_t points,
                int64_t time = Time::UnixSeconds());
// What all members contributed on a day, which is today or the last one on which the server ran. It
// includes what those who have left since had contributed before.
int64_t ContributedOn(Server& server, const UnionData& guild, int64_t day);

Ptr<UnionData> FoundGuild(Player& leader, const std::string& name, int32_t logo);
// Refuses a player who has a guild. The player's applications end.
void JoinGuild(Player& player, UnionData& guild, int32_t job = GuildJob::Member);
// Refuses a player who has none, and pays what he could still claim. A guild ends with its last
// member, and its longest-serving one follows a leader who leaves.
void LeaveGuild(Player& player);

}  // namespace Sandbox
