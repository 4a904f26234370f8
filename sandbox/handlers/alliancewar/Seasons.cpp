/*
 * Keeps the points of the alliance war by week and season and pays the prizes. One WarLedger is
 * shared by the server, and WarLedgerUntil carries it forward night by night with made-up results,
 * closing a week or season before the first night of the next. Fought matches arrive through a
 * listener, which brings the ledger to the match's day and then credits the result. Ranks are read
 * from a tally's position in its list, so the tables have to be sorted again after results are
 * credited.
 */
#include "sandbox/handlers/alliancewar/Seasons.h"

#include <algorithm>
#include <random>

#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// The season points at which medals 1 to 4 begin.
constexpr int32_t kPointsOfMedals[] = {0, 800, 1600, 2600};
constexpr int64_t kDaysOfWarWeek = 7, kDaysOfWarSeason = kDaysOfWarWeek * kWeeksOfSeason;
constexpr size_t kBravestOfGuild = 50;

WarLedger& SavedWarLedger(Server& server) { return server.Shared<WarLedger>("WarLedger"); }

// On Monday the guilds get other groups, while a match or a night of the old week may still count.
int32_t GroupInWeek(const WarTable& week, const WarGuild& guild) {
  WarTally known = FindWarTally(week.Guilds, guild.id);
  return week.Number == ThisWeek().number || known.Id.empty() ? guild.group : known.Group;
}

WarTally& TallyIn(std::vector<WarTally>& tallies, const std::string& id, const std::string& guildId,
                  int32_t group) {
  // The returned reference holds only until the next new tally, because adding one may move the
  // list. Guild and group are written on each use, so a player who changed guilds is listed under
  // the latest one.
  auto found = std::ranges::find(tallies, id, &WarTally::Id);
  WarTally& tally = found == tallies.end() ? tallies.emplace_back() : *found;
  tally.Id = id;
  tally.GuildId = guildId;
  tally.Group = group;
  return tally;
}

void CountMatch(WarTally& tally, const WarResult& result, int32_t points) {
  tally.Points += points;
  ++tally.Matches;
  tally.Victories += result.IsWin;
}

void RememberBravest(WarLedger& ledger, const WarResult& result, const std::string& matchName) {
  // Of several fighters with the same number of wins, the first in the list is taken.
  auto best = std::ranges::max_element(result.Fighters, {}, &WarResult::Fighter::Defeated);
  if (best == result.Fighters.end()) return;
  auto& all = ledger.BravestPlayers;
  constexpr auto guildOf = &WarLedger::Bravest::GuildId;
  // New entries go to the end, so the first one found is the guild's oldest. Making room before
  // adding keeps a guild at 50 entries at most.
  if (size_t(std::ranges::count(all, result.GuildId, guildOf)) == kBravestOfGuild)
    all.erase(std::ranges::find(all, result.GuildId, guildOf));
  int32_t points = WarMatchPoints(result) + WarLanePoints(result) + WarPersonalPoints(*best);
  all.push_back({result.GuildId, matchName, best->RoleId, points});
}

void Credit(WarLedger& ledger, const WarResult& result, const WarGuild& guild,
            const WarGuild& opponent) {
  int32_t points = WarMatchPoints(result) + WarLanePoints(result);
  int32_t group = GroupInWeek(ledger.Week, guild);
  for (WarTable* table : {&ledger.Week, &ledger.Season}) {
    CountMatch(TallyIn(table->Guilds, guild.id, guild.id, group), result, points);
    for (auto& fighter : result.Fighters) {
      WarTally& tally = TallyIn(table->Players, fighter.RoleId, guild.id, group);
      // Fighters get their guild's points and their own on top. A victory with two lanes gives the
      // guild 100 + 40 = 140, and a member who defeated two gets 10 + 50 more, 200 in all.
      CountMatch(tally, result, points + WarPersonalPoints(fighter));
      tally.Defeated += fighter.Defeated;
    }
  }
  // The last results and the bravest players are kept only for guilds of this server; the tables
  // above count the others too.
  if (guild.serverId != Server::kId) return;
  std::erase_if(ledger.LastResults, [&](auto& last) { return last.GuildId == guild.id; });
  ledger.LastResults.push_back(result);
  RememberBravest(ledger, result, guild.name + " - " + opponent.name);
}

// Must run after crediting, since WarPlace takes the index as the rank. The stable sort leaves
// guilds or players with equal points in their earlier order.
void SortByPoints(WarLedger& ledger) {
  for (auto* tallies :
       {&ledger.Week.Guilds, &ledger.Week.Players, &ledger.Season.Guilds, &ledger.Season.Players})
    std::ranges::stable_sort(*tallies, std::greater(), &WarTally::Points);
}

WarResult MadeUpResult(Server& server, const WarGuild& guild, int32_t lanesWon, bool withRegulars,
                       std::minstd_rand& dice) {
  WarResult result;
  result.GuildId = guild.id;
  result.LanesWon = lanesWon;
  result.IsWin = lanesWon >= 2;
  for (auto& id : guild.members) {
    // Rivals always take part. Real players do so only when the caller asks for regulars, and then
    // only those marked as such.
    bool fights = IsRivalId(id) ||
                  (withRegulars && server.FindPlayer(id).Own<WarCareer>("WarCareer").IsRegular);
    // Gives 0 to 1 + lanesWon, so up to 4 defeated opponents for a guild that took three lanes.
    if (fights) result.Fighters.push_back({id, int32_t(dice() % uint32_t(2 + lanesWon))});
  }
  return result;
}

// A guild takes each lane with a chance that follows its share of both guilds' power.
void PlayNight(Server& server, WarLedger& ledger, const std::vector<WarGuild>& guilds, int64_t day,
               bool withRegulars) {
  ledger.Day = day;
  // The day is the seed, so a night with the same guilds plays out the same way again.
  std::minstd_rand dice(uint32_t(day) * 7919);
  for (size_t seat = 0; seat < guilds.size(); ++seat) {
    size_t opposite = OppositeWarSeat(seat, day);
    // A pair is played from its lower seat, so it counts once. A seat whose opposite lies beyond
    // the list has no opponent that night.
    if (opposite < seat || opposite >= guilds.size()) continue;
    const WarGuild &one = guilds[seat], &other = guilds[opposite];
    if (!one.IsRegistered() || !other.IsRegistered()) continue;
    // The added ones avoid a division by zero and give two guilds without power half each. Powers
    // of 300 and 100 give 301 / 402, so 749 of the 1000 possible rolls win a lane.
    double share = double(one.power + 1) / double(one.power + other.power + 2);
    int32_t lanes = 0;
    for (int32_t lane = 0; lane < kLaneCount; ++lane) lanes += double(dice() % 1000) < share * 1000;
    Credit(ledger, MadeUpResult(server, one, lanes, withRegulars, dice), one, other);
    // The other guild gets the lanes that remain, so the two results always add up to three.
    Credit(ledger, MadeUpResult(server, other, kLaneCount - lanes, withRegulars, dice), other, one);
  }
  SortByPoints(ledger);
}

Items TierPrize(WarRewardType type, int32_t medal, int32_t place) {
  // Where no tier fits the place, the prize is empty.
  auto tier = WarRewardAt(type, medal, place);
  return tier ? ItemsOf(tier->Props, tier->PropsCount) : Items();
}

Items SumOfPrizes(Items sum, const Items& more) {
  AddItems(sum, more);
  return sum;
}

void PayPeriod(Server& server, const WarLedger& ledger, const WarTable& table, const char* title,
               const char* result, Items (*prizeOf)(const WarLedger&, const std::string&)) {
  // The prizes are worked out from the ledger while the letters are written, so its tables must
  // still be complete at this point.
  for (auto& tally : table.Players)
    if (!IsRivalId(tally.Id))
      SendMail(server.FindPlayer(tally.Id),
               {title, Sentence(result, tally.Points), prizeOf(ledger, tally.Id)});
}

// Counts back from today, because the calendar only knows the present.
int64_t WeekOfDay(int64_t day) {
  // On the third day of a week this lies 4 days ahead. Yesterday is then 5 days before it, and 5 /
  // 7 = 0 keeps it in this week; three days ago is 7 before it and falls in the last week.
  int64_t sunday = Today().number + kDaysOfWarWeek - DayOfWeek();
  return ThisWeek().number - (sunday - day) / kDaysOfWarWeek;
}

void TurnPagesTo(Server& server, WarLedger& ledger, int64_t week) {
  if (ledger.Week.Number == week) return;
  // The week is paid before the season's table is emptied below, because the medal that sets the
  // week's prizes comes from the season's points.
  PayPeriod(server, ledger, ledger.Week, "Alliance War: the week's rewards",
            "You earned {0} points for your Alliance this week. Well fought!", WarWeekPrize);
  ledger.Week = {week, {}, {}};
  // Weeks that give the same quotient belong to one season, so the season's table stays as it is.
  if (ledger.Season.Number == week / kWeeksOfSeason) return;
  PayPeriod(server, ledger, ledger.Season, "Alliance War: the season's rewards",
            "You earned {0} points for your Alliance this season. Well fought!", WarSeasonPrize);
  ledger.Season = {week / kWeeksOfSeason, {}, {}};
  ledger.BravestPlayers.clear();
}

// The weeks before the ledger was opened pay nothing.
void MakeUpSeasonSoFar(Server& server, WarLedger& ledger, const std::vector<WarGuild>& guilds) {
  int64_t week = ThisWeek().number, today = Today().number;
  ledger.Season.Number = week / kWeeksOfSeason;
  // On the third day of a season's second week this is 1 * 7 + 3 = 10, and the loop runs from nine
  // days ago to today.
  int64_t days = week % kWeeksOfSeason * kDaysOfWarWeek + DayOfWeek();
  for (int64_t day = today - days + 1; day <= today; ++day) {
    // The week's table is replaced without going through TurnPagesTo, which would send letters.
    if (ledger.Week.Number != WeekOfDay(day)) ledger.Week = {WeekOfDay(day), {}, {}};
    // Regulars are included only here, so they have points for the nights before the ledger
    // existed.
    PlayNight(server, ledger, guilds, day, true);
  }
}

WarLedger& WarLedgerUntil(Server& server, int64_t lastDay) {
  WarLedger& ledger = SavedWarLedger(server);
  // A ledger whose day lies in the future is started anew, as otherwise no night would be played
  // until that day came.
  if (LiesAhead(ledger.Day)) ledger = {};
  if (ledger.Day >= lastDay) return ledger;
  std::vector<WarGuild> guilds = WarGuilds(server);
  // This plays up to today, even if lastDay is earlier, and the loop below then has nothing left
  // to do.
  if (ledger.Day == 0) MakeUpSeasonSoFar(server, ledger, guilds);
  // After a long absence the catching up starts one season's length before lastDay; older nights
  // are left out.
  for (int64_t day = std::max(ledger.Day + 1, lastDay - kDaysOfWarSeason); day <= lastDay; ++day) {
    // The page is turned before the night is played, or the first night of a new week would count
    // for the old one.
    TurnPagesTo(server, ledger, WeekOfDay(day));
    PlayNight(server, ledger, guilds, day, false);
  }
  return ledger;
}

// Steps back from today to the first day whose midnight isn't later than the match's start. A
// match that starts exactly at midnight belongs to the day that begins then.
int64_t DayOfMatch(int64_t match) {
  int64_t day = Today().number;
  while (TimeOnDay(day, 0, 0) > match * kWarMatchSeconds) --day;
  return day;
}

void PayMatch(Player& player, const WarResult& result, const WarGuild& opponent) {
  Letter letter{result.IsWin ? "Alliance War: victory" : "Alliance War: defeat",
                Sentence("Your Alliance took {0} of the three lanes from {1}.", result.LanesWon,
                         opponent.name),
                WarMatchPrize(result.IsWin)};
  WarCareer& career = player.Own<WarCareer>("WarCareer");
  Items paid =
      MailPrizeOfDay(player, DayOfMatch(result.Match), career.PaidDay, career.PaidOnDay, letter);
  // When nothing was paid, the career keeps describing the last match that did pay.
  if (paid.empty()) return;
  career.PaidMatch = result.Match;
  career.PaidForMatch = paid;
}

WarResultListener countFoughtMatch([](Server& server, const WarResult& result) {
  // Bringing the ledger to the match's day first turns the page if a new week has begun, so the
  // result lands in that week's table.
  WarLedger& ledger = WarLedgerUntil(server, DayOfMatch(result.Match));
  WarGuild guild = FindWarGuild(server, result.GuildId);
  WarGuild opponent = FindWarGuild(server, result.OpponentId);
  if (guild.id.empty()) return;
  Credit(ledger, result, guild, opponent);
  SortByPoints(ledger);
  for (auto& fighter : result.Fighters)
    if (!IsRivalId(fighter.RoleId)) PayMatch(server.FindPlayer(fighter.RoleId), result, opponent);
});

NewDay settleWarPeriods([](Player& player) {
  // Day is 0 until the ledger is first opened, and a new day alone doesn't open it.
  if (SavedWarLedger(player.server).Day) SettledWarLedger(player.server);
});

Veteran regularOfTheWar([](Player& player) {
  player.Own<WarCareer>("WarCareer").IsRegular = true;
});

}  // namespace

WarLedger& SettledWarLedger(Server& server) {
  // A match that ended before midnight still counts for its own week.
  if (SavedWarLedger(server).Day < Today().number) SettleWarMatches(server);
  return WarLedgerUntil(server, Today().number);
}

int32_t WarMatchPoints(const WarResult& result) { return result.IsWin ? 100 : 40; }

int32_t WarLanePoints(const WarResult& result) { return 20 * result.LanesWon; }

int32_t WarPersonalPoints(const WarResult::Fighter& fighter) { return 10 + 25 * fighter.Defeated; }

// Returns a copy, and for an unknown id an empty tally with no points, so callers needn't test for
// one.
WarTally FindWarTally(const std::vector<WarTally>& tallies, const std::string& id) {
  int32_t place = WarPlace(tallies, id);
  return place ? tallies[size_t(place - 1)] : WarTally();
}

// The order is kept, so a place in the returned list is the rank within the group.
std::vector<WarTally> OfWarGroup(const std::vector<WarTally>& tallies, int32_t group) {
  std::vector<WarTally> kept = tallies;
  std::erase_if(kept, [&](const WarTally& tally) { return tally.Group != group; });
  return kept;
}

// Counts from 1, so 0 is free to mean that the id isn't listed.
int32_t WarPlace(const std::vector<WarTally>& tallies, const std::string& id) {
  auto found = std::ranges::find(tallies, id, &WarTally::Id);
  return found == tallies.end() ? 0 : int32_t(found - tallies.begin()) + 1;
}

int32_t WarMedal(const WarLedger& ledger, const std::string& guildId) {
  int32_t points = FindWarTally(ledger.Season.Guilds, guildId).Points;
  // The index of the first threshold above the points is the medal: 1600 points pass three
  // thresholds and give medal 3. A guild without a tally has 0 points and gets medal 1.
  return int32_t(std::ranges::upper_bound(kPointsOfMedals, points) - kPointsOfMedals);
}

int32_t PointsToNextWarMedal(int32_t points) {
  auto next = std::ranges::upper_bound(kPointsOfMedals, points);
  // With 1500 points the next threshold is 1600 and 100 are missing. From 2600 on there is no next
  // one, and the answer is 0.
  return next == std::end(kPointsOfMedals) ? 0 : *next - points;
}

Items WarWeekPrize(const WarLedger& ledger, const std::string& roleId) {
  WarTally own = FindWarTally(ledger.Week.Players, roleId);
  int32_t medal = WarMedal(ledger, own.GuildId);
  // In the week both ranks count within the player's group, and the guild's medal chooses the
  // tier.
  int32_t guildPlace = WarPlace(OfWarGroup(ledger.Week.Guilds, own.Group), own.GuildId);
  int32_t ownPlace = WarPlace(OfWarGroup(ledger.Week.Players, own.Group), roleId);
  return SumOfPrizes(TierPrize(WarRewardType::GuildWeek, medal, guildPlace),
                     TierPrize(WarRewardType::PlayerWeek, medal, ownPlace));
}

Items WarSeasonPrize(const WarLedger& ledger, const std::string& roleId) {
  const WarTable& season = ledger.Season;
  // Unlike in the week, the ranks run across all groups, and the medal is fixed at 1.
  int32_t guildPlace = WarPlace(season.Guilds, FindWarTally(season.Players, roleId).GuildId);
  return SumOfPrizes(TierPrize(WarRewardType::GuildSeason, 1, guildPlace),
                     TierPrize(WarRewardType::PlayerSeason, 1, WarPlace(season.Players, roleId)));
}

Items WarMatchPrize(bool isWin) {
  return TierPrize(isWin ? WarRewardType::Win : WarRewardType::Loss, 1, 0);
}

}  // namespace Sandbox
