#pragma once

#include <functional>
#include <string>
#include <vector>

#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "sandbox/world/Calendar.h"

struct UnionData;

namespace Sandbox {
class Player;
class Server;
}  // namespace Sandbox

// What the map, the hub and the side screens of the guild war share. The rules of the map are in
// kingdom/Battle.h.
namespace Sandbox::GuildWar {

// Events follow each other without a pause, and are numbered by the clock. Each has a sign-up,
// three rounds of grouping, battle and counting, and the distribution of the rewards.
constexpr int64_t kEventSeconds = 7200;
constexpr int32_t kRounds = 3, kGuildsOfGroup = 4;
enum class Stage { SignUp, Grouping, Battle, Statistic, Distribute };

struct Moment {
  int64_t event;
  int32_t round;  // from 1; 0 during the sign-up, and the last one during the distribution
  Stage stage;
};
Moment MomentAt(int64_t time);
Moment Now();
// Its `number` is the event's. The sign-up and the distribution need no round.
Period StageTimes(int64_t event, Stage stage, int32_t round = 0);

// In the first round all groups fight at the edge. After that the best four guilds meet in the
// centre, the last four outside, and the others at the edge.
enum Area : int32_t { kEdge = 1, kCenter = 2, kOutside = 3 };
std::string NameOfArea(int32_t area);  // "Edge", "Center" or "Outside"
int32_t RankPointsFor(int32_t area, int32_t place);

// A guild's round. While the battle runs, the place is provisional and earns no rank points yet.
struct RoundResult {
  std::string GroupId;
  int32_t Area = 0;
  int32_t Place = 0;        // in the group, from 1: by dragon points, the eliminated last
  int32_t DragonPoint = 0;  // a building adds its score when taken, and each minute that it is held
  int32_t RankPoint = 0;    // for the place
  int64_t EliminatedAt = 0;
  FIELDS(GroupId, Area, Place, DragonPoint, RankPoint, EliminatedAt)
};

// A building that the guild holds, or has held in this event.
struct Mine {
  Cell Position;
  int32_t PerMinute = 0;
  int64_t Mined = 0;    // dragon scales since the event began; it never falls
  bool IsHeld = false;  // false for all between the battles
  FIELDS(Position, PerMinute, Mined, IsHeld)
};

struct Member {
  std::string RoleId, ServerId, GuildId;  // `FindCharacter` gives each of them
  int64_t Power = 0;
  int64_t Score = 0;  // from the fights and conquests of this event
  int32_t Wins = 0, Losses = 0;
  List<Ptr<BattleHistoryData>> Fights;  // the latest, newest first; rivals keep none
  FIELDS(RoleId, ServerId, GuildId, Power, Score, Wins, Losses, Fights)
};

struct Guild {
  std::string Id, Name, ServerId, ServerName;
  int32_t Logo = 0;
  int64_t Power = 0;
  std::vector<RoundResult> Rounds;  // one for each round that has been grouped
  std::vector<Mine> Mines;
  // The latest, newest first, with `Status` 1 for taken and 2 for lost. Only the guilds of this
  // server keep them.
  List<Ptr<ConquestHistoryData>> Conquests;
  FIELDS(Id, Name, ServerId, ServerName, Logo, Power, Rounds, Mines, Conquests)

  int32_t RankPoints() const;  // of all rounds
  int32_t DragonPoints() const;
};

struct Group {
  std::string Id;  // the first group has the greatest, as the client sorts them downwards
  int32_t Area = 0;
  std::vector<std::string> GuildIds;  // in the order of their bases
  FIELDS(Id, Area, GuildIds)
};

struct Event {
  int64_t Number = 0;
  int32_t Round = 0;          // the latest that has been grouped
  int32_t CountedRounds = 0;  // whose battle is over
  std::vector<Guild> Guilds;  // all that existed during the sign-up
  std::vector<Member> Members;
  std::vector<Group> Groups;          // of `Round`; none during the sign-up
  std::vector<std::string> Visitors;  // the players who have opened the hub or the map
  FIELDS(Number, Round, CountedRounds, Guilds, Members, Groups, Visitors)

  // Each returns null if there is none.
  const Guild* FindGuild(const std::string& id) const;
  const Member* FindMember(const std::string& roleId) const;
  const Group* GroupOf(const std::string& guildId) const;

  // The best first: by rank points, then by dragon points, then by power.
  std::vector<const Guild*> GuildStandings() const;
  // The best first: by score, then by power. Those without a score are left out.
  std::vector<const Member*> MemberStandings() const;
};

// The event of this moment, played up to this second. Nothing is played until somebody asks.
const Event& CurrentEvent(Server& server);
// The same, with the player entered as a visitor and, if the guild takes part, as its member.
const Event& VisitEvent(Player& player);
bool HasVisited(Player& player);  // the event of this moment
// Empty for a player without a guild.
std::string GuildIdOf(Player& player);
// The card of any guild of the war, also of another server. Refuses an unknown id.
Ptr<DezariDozeror::DTO::DKUnionInfo> GuildCard(Server& server, const std::string& guildId);
// The guild of a rival of another server; none for anybody else.
Ptr<UnionData> ForeignGuildOf(Player& rival);

// Runs once for each event that had a visitor, when its distribution begins. After a skip or a
// restart that may be much later, so use the event that is given and not the current one.
struct EndListener {
  explicit EndListener(std::function<void(Server&, const Event&)> hear);
  static void TellAll(Server& server, const Event& event);
};

// Runs for each visitor when the next event begins: for what could be claimed until then. `day` is
// the one on which the event was decided. It may be over, as after a skip or a restart.
struct CloseListener {
  using Hear = std::function<void(Player& visitor, const Event&, int64_t day)>;
  explicit CloseListener(Hear hear);
  static void TellAll(Server& server, const Event& event);
};
int64_t DayOfEvent(const Event& event);

// The title of the letter with what was earned and not taken in a day.
constexpr const char* kLetterTitle = "Dragon Kingdom";

// What a player's won fight may drop, in percent. The map grants it.
struct Drop {
  int32_t item, chance;
};
constexpr int32_t kDragonScale = 10905, kDragonFruit = 10906, kEggShell = 10907;
constexpr int32_t kSmallFragment = 10908, kMediumFragment = 10909, kBigFragment = 10910;
constexpr Drop kDrops[] = {{kEggShell, 60},
                           {kDragonFruit, 10},
                           {kSmallFragment, 20},
                           {kMediumFragment, 8},
                           {kBigFragment, 3}};

}  // namespace Sandbox::GuildWar
