#pragma once

#include <string>
#include <vector>

#include "sandbox/fights/Fighter.h"
#include "sandbox/world/AllianceWar.h"

namespace Sandbox {

constexpr int64_t kWarFightSeconds = 60;

struct WarSide {
  std::string GuildId;
  std::vector<std::vector<std::string>> Lanes{kLaneCount};  // role ids in fighting order
  FIELDS(GuildId, Lanes)
};

struct WarFight {
  std::string Id;
  std::vector<std::string> RoleIds;  // by side
  int32_t First = 0, Winner = 0;     // sides; the first fights on the left of the record
  int64_t Start = 0, End = 0;
  std::string Record;  // a BattleData as JSON
  FIELDS(Id, RoleIds, First, Winner, Start, End, Record)
};

// One guild against another. All fights are computed as the combat begins, and told by the clock.
struct WarMatch {
  int64_t Number = 0;
  std::vector<WarSide> Sides;  // one for a guild without an opponent
  int64_t JoinedUntil = 0;     // the rivals whose time had come by then stand in a lane
  std::vector<std::vector<WarFight>> Fights;  // by lane; empty until the combat
  bool IsSettled = false;
  FIELDS(Number, Sides, JoinedUntil, Fights, IsSettled)

  int32_t SideOf(const std::string& guildId) const;  // -1 for neither
  // Those of a side who haven't lost a fight in the lane by that time.
  int32_t Standing(int32_t side, int32_t lane, int64_t time) const;
};

Fighter WarFighterOf(Server& server, const std::string& roleId, const WarBuffs& buffs);
// The guild's current match, up to date. None before the preparation, or if it isn't registered.
Ptr<WarMatch> WarMatchOf(Server& server, const std::string& guildId);
// As the guild's open match has it, or else as the guilds are due to meet. The id is empty if there
// is none.
WarGuild OpponentInMatch(Server& server, const std::string& guildId, int64_t match);
// Plays every open match up to now, and tells the listeners of those that have ended.
void SettleWarMatches(Server& server);

}  // namespace Sandbox
