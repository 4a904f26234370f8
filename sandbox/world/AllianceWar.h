#pragma once

#include <functional>
#include <string>
#include <vector>

#include "records/guild/AllianceWar.h"
#include "sandbox/world/Calendar.h"

// What the lanes, the treasure map and the seasons of the alliance war share.
namespace Sandbox {

class Player;
class Server;

using WarPhase = AllianceWarPhaseType;

// Matches follow each other without a pause, and are numbered by the clock.
constexpr int64_t kWarMatchSeconds = 1800;
constexpr int32_t kMembersForWar = 5, kGuildsOfWarGroup = 4;

int64_t CurrentWarMatch();
WarPhase CurrentWarPhase();
Period WarPhaseTimes(int64_t match, WarPhase phase);  // its `number` is the match's

struct WarGuild {
  std::string id, name, serverId, serverName;
  int32_t logo = 0;
  int32_t group = 0;  // from 0, the strongest; it holds for the week
  int64_t power = 0;
  // `FindCharacter` gives each of them, also those of other servers.
  std::vector<std::string> members;
  std::vector<int64_t> memberPowers;

  bool IsRegistered() const { return members.size() >= kMembersForWar; }
};

// This server's guilds, filled up to sixteen with those of other servers, group by group.
std::vector<WarGuild> WarGuilds(Server& server);
// Its id is empty if there is none.
WarGuild FindWarGuild(Server& server, const std::string& id);
// Refuses a player who has no guild.
WarGuild WarGuildOf(Player& player);
// The seat that a guild meets in a match. The seats of a group of four differ in their two lowest
// bits, and each match flips these in another of three ways: so every guild meets the other three
// in turn, and the two always agree on whom they meet.
size_t OppositeWarSeat(size_t seat, int64_t match);
// The id is empty if either has too few members.
WarGuild WarOpponent(Server& server, const std::string& guildId, int64_t match);

// What a guild has won on the treasure map of a match, in percent.
struct WarBuffs {
  int32_t attack = 0, health = 0, defence = 0;
};
// The combat asks once, when the collection is over; after a skip that may be much later.
struct WarBuffSource {
  using Ask = std::function<WarBuffs(Server&, int64_t match, const std::string& guildId)>;
  explicit WarBuffSource(Ask ask);
  static WarBuffs Of(Server& server, int64_t match, const std::string& guildId);
};

// How a match has ended for one of its two guilds.
struct WarResult {
  struct Fighter {
    std::string RoleId;
    int32_t Defeated = 0;  // enemies
    FIELDS(RoleId, Defeated)
  };
  int64_t Match = 0;
  std::string GuildId, OpponentId;
  int32_t LanesWon = 0;
  bool IsWin = false;
  std::vector<Fighter> Fighters;  // all who stood in a lane
  FIELDS(Match, GuildId, OpponentId, LanesWon, IsWin, Fighters)
};
// Runs once for each side of a match, when its combat is over. Only the matches that a player has
// looked at are fought.
struct WarResultListener {
  explicit WarResultListener(std::function<void(Server&, const WarResult&)> hear);
  static void TellAll(Server& server, const WarResult& result);
};

}  // namespace Sandbox
