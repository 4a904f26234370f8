#pragma once

#include <string>
#include <vector>

#include "records/guild/AllianceWarRewards.h"
#include "sandbox/world/AllianceWar.h"
#include "sandbox/world/Items.h"

// The points of the alliance war. Besides the matches that are fought, the guilds' rivals play one
// made-up match each night.
namespace Sandbox {

// What a guild or a player has earned in a week or a season.
struct WarTally {
  std::string Id, GuildId;
  int32_t Group = 0, Points = 0, Matches = 0, Victories = 0, Defeated = 0;
  FIELDS(Id, GuildId, Group, Points, Matches, Victories, Defeated)
};

struct WarTable {
  int64_t Number = 0;                     // of the week or the season
  std::vector<WarTally> Guilds, Players;  // the best first
  FIELDS(Number, Guilds, Players)
};

struct WarLedger {
  struct Bravest {
    std::string GuildId, MatchName, RoleId;
    int32_t Points = 0;
    FIELDS(GuildId, MatchName, RoleId, Points)
  };
  int64_t Day = 0;  // the last whose night has been played; 0 until somebody looks at the war
  WarTable Week, Season;
  std::vector<WarResult> LastResults;   // one for each guild
  std::vector<Bravest> BravestPlayers;  // of the season, the oldest first
  FIELDS(Day, Week, Season, LastResults, BravestPlayers)
};

struct WarCareer {
  int64_t PaidDay = 0, PaidMatch = 0;
  Items PaidOnDay, PaidForMatch;
  bool IsRegular = false;  // has fought in the nights before the ledger was opened
  FIELDS(PaidDay, PaidMatch, PaidOnDay, PaidForMatch, IsRegular)
};

// Plays the nights that have passed, and pays the weeks and seasons that have ended.
WarLedger& SettledWarLedger(Server& server);

int32_t WarMatchPoints(const WarResult& result);
int32_t WarLanePoints(const WarResult& result);
int32_t WarPersonalPoints(const WarResult::Fighter& fighter);

// An empty one for an id that has none.
WarTally FindWarTally(const std::vector<WarTally>& tallies, const std::string& id);
std::vector<WarTally> OfWarGroup(const std::vector<WarTally>& tallies, int32_t group);
// From 1, or 0 for an id that isn't there.
int32_t WarPlace(const std::vector<WarTally>& tallies, const std::string& id);

int32_t WarMedal(const WarLedger& ledger, const std::string& guildId);
int32_t PointsToNextWarMedal(int32_t points);  // 0 with the highest

// What a player would get if the week or the season ended now: nothing without a match in it.
Items WarWeekPrize(const WarLedger& ledger, const std::string& roleId);
Items WarSeasonPrize(const WarLedger& ledger, const std::string& roleId);
Items WarMatchPrize(bool isWin);

}  // namespace Sandbox
