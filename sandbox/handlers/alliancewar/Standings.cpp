/*
 * Answers the commands that show the war's standings, rewards and last results. Each ranking
 * starts from the ledger that SettledWarLedger returns: the period picks the week's or the
 * season's table, its tallies become rows, and the player's own row is found or made beside them.
 * Places come from the order of the tallies, while medals are worked out from the ledger by guild.
 * The handlers change neither tallies nor results themselves, so where they sort or reverse
 * something they do it on a copy.
 */
#include <algorithm>
#include <map>

#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/handlers/alliancewar/Seasons.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// Any word but the two is refused here, so callers can take false to mean the season.
bool IsWarWeek(const std::string& period) {
  if (period != "week" && period != "season") throw Refusal("No such ranking");
  return period == "week";
}

// The result refers into the ledger itself and isn't a copy, so callers must not keep it beyond
// the command.
const WarTable& WarTableOf(Player& player, const std::string& period) {
  WarLedger& ledger = SettledWarLedger(player.server);
  return IsWarWeek(period) ? ledger.Week : ledger.Season;
}

// Guilds that have no points yet come last.
List<Ptr<UnionAWInforData>> WarGuildRows(Player& player, const std::string& period) {
  const WarLedger& ledger = SettledWarLedger(player.server);
  auto& tallies = WarTableOf(player, period).Guilds;
  std::vector<WarGuild> guilds = WarGuilds(player.server);
  // The sort key is the guild's position in the tallies. With tallies B, A and guilds A, B, C the
  // keys are 1, 0 and 2, which gives B, A, C. A guild without a tally gets the end position, and
  // several of them keep the order of WarGuilds.
  std::ranges::stable_sort(guilds, {}, [&](const WarGuild& guild) {
    return std::ranges::find(tallies, guild.id, &WarTally::Id) - tallies.begin();
  });
  List<Ptr<UnionAWInforData>> rows = kEmpty;
  // The place is counted from the rows made so far, so a guild without a tally gets one as well,
  // where WarPlace would give 0.
  for (auto& guild : guilds)
    rows.push_back(New<UnionAWInforData>(
        UnionAWInforData{guild.id, guild.name, guild.serverId, guild.serverName,
                         FindWarTally(tallies, guild.id).Points, WarMedal(ledger, guild.id),
                         int32_t(rows.size()) + 1, guild.logo, guild.power}));
  return rows;
}

// Gives the very row that stands in the list, with its place, or null if the player's guild isn't
// listed.
Ptr<UnionAWInforData> OwnWarGuildRow(Player& player, const List<Ptr<UnionAWInforData>>& rows) {
  for (auto& row : rows)
    if (row->UnionId == player.data.UnionId) return row;
  return nullptr;
}

// The place is passed in because a tally doesn't know it. FindCharacter must know the tally's Id,
// so an empty tally needs one before it comes here.
Ptr<UnionAWPlayerRankingData> WarPlayerRow(Server& server, const WarTally& tally, int32_t place) {
  Player& player = FindCharacter(server, tally.Id);
  auto row = New<UnionAWPlayerRankingData>();
  FillFace(*row, player);

  row->UnionId = tally.GuildId;
  row->Point = tally.Points;
  row->NumEnemyDefeat = tally.Defeated;
  // This is the medal of the guild the tally was earned for; a player has none of their own.
  row->Rank = WarMedal(SettledWarLedger(server), tally.GuildId);
  row->RankIndex = place;
  return row;
}

// The week's players are ranked within their group.
std::vector<WarTally> WarPlayersOf(Player& player, const std::string& period) {
  // Filtering by group keeps the order, best first, so places can be counted from the filtered
  // list. The season's players stay in one list across the groups.
  auto& all = WarTableOf(player, period).Players;
  return IsWarWeek(period) ? OfWarGroup(all, WarGuildOf(player).group) : all;
}

// A player without a tally still gets a row, with no points and place 0. The guild is overwritten
// with the present one, so after a change of guild this row can show another guild and medal than
// the player's row in the list.
Ptr<UnionAWPlayerRankingData> OwnWarPlayerRow(Player& player, const std::vector<WarTally>& all) {
  WarTally own = FindWarTally(all, player.id);
  own.Id = player.id;
  own.GuildId = player.data.UnionId;
  return WarPlayerRow(player.server, own, WarPlace(all, player.id));
}

Command getWarSignUp("ServerWarGetCurrentSeasonInfo", [](Player& player) {
  WarGuild guild = WarGuildOf(player);
  Period season = ThisSeason();
  Period signUp = WarPhaseTimes(CurrentWarMatch(), WarPhase::Register);
  UnionAWSignUpPhaseData state;
  state.StartTime = signUp.start;
  // The number of the sign-up period serves as the number of the match, so start and end enclose
  // the match from its sign-up to the end of its reward phase.
  state.EndTime = WarPhaseTimes(signUp.number, WarPhase::Reward).end;
  // Counts from 1: a week number divisible by kWeeksOfSeason is the first week of a season.
  state.CurrentWeek = int32_t(ThisWeek().number % kWeeksOfSeason) + 1;
  state.CountdownTimeSignUp = signUp.SecondsLeft();
  state.UnionInfo = New<UnionAWSignUpPhaseData::UnionAWInfor>();
  state.UnionInfo->NumMember = int32_t(guild.members.size());
  state.UnionInfo->IsSignUp = guild.IsRegistered();
  // The percentage of the season that has passed: with a quarter left it is 100 - 25 = 75.
  // Multiplying before dividing matters, as whole numbers would otherwise give 0 for nearly the
  // whole season.
  state.PhaseRatio = int32_t(100 - season.SecondsLeft() * 100 / (season.end - season.start));
  // Takes the first entry of the season's rewards, so that list must not be empty.
  state.PossibleRewards = WarRewardsOf(WarRewardType::GuildSeason)[0];
  state.MembersForServerWar = kMembersForWar;
  return state;
});

Command getWarSeason("ServerWarGetUnionSeasonInfo", [](Player& player) {
  constexpr int64_t kSeasonsOfYear = 13;
  const WarLedger& ledger = SettledWarLedger(player.server);
  std::string guildId = WarGuildOf(player).id;
  WarTally tally = FindWarTally(ledger.Season.Guilds, guildId);
  UnionAWAllianceSeasonData season;
  season.TimeRemain = ThisSeason().SecondsLeft();
  season.SeasonId = int32_t(ThisSeason().number);
  // The name runs from 1 to 13 and starts again: season 25 is "13" and season 26 is "1". SeasonId
  // keeps the running number.
  season.SeasonName = std::to_string(ThisSeason().number % kSeasonsOfYear + 1);
  season.CurrentRank = WarMedal(ledger, guildId);
  season.CurrentPoint = tally.Points;
  season.CurrentRankIndex = WarPlace(ledger.Season.Guilds, guildId);
  season.PointToNextRank = PointsToNextWarMedal(tally.Points);
  season.TotalMatchCount = tally.Matches;
  season.TotalMatchVictory = tally.Victories;
  return season;
});

Command getWarGroup("ServerWarGetPairedGroup", [](Player& player) {
  int32_t own = WarGuildOf(player).group;
  std::vector<WarGuild> guilds = WarGuilds(player.server);
  List<Ptr<UnionAWInforData>> group = kEmpty;
  // The rows don't carry a group, so each guild is looked up again; it is found because the rows
  // were made from the same guilds. RankIndex remains the place among all guilds, not within the
  // group.
  for (auto& row : WarGuildRows(player, "week"))
    if (std::ranges::find(guilds, row->UnionId, &WarGuild::id)->group == own) group.push_back(row);
  return group;
});

Command getWarServers("ServerWarGetListServerJoin", [](Player& player) {
  // Keyed by server id, so a server with several guilds is listed once, and the list is ordered by
  // id.
  std::map<std::string, std::string> names;
  for (auto& guild : WarGuilds(player.server)) names[guild.serverId] = guild.serverName;
  List<Ptr<UnionAWServerJoin>> servers = kEmpty;
  for (auto& [id, name] : names)
    servers.push_back(New<UnionAWServerJoin>(UnionAWServerJoin{id, name}));
  return servers;
});

Command getWarGuildRanking("ServerWarGetUnionRanking",
                           [](Player& player, std::string period, List<int32_t> /*page*/) {
                             // The page is ignored and the whole ranking is sent.
                             auto rows = WarGuildRows(player, period);
                             return UnionAWAllianceRankingData{OwnWarGuildRow(player, rows), rows};
                           });

Command getWarPlayerRanking("ServerWarGetPlayerRanking", [](Player& player, std::string period,
                                                            int32_t most, List<int32_t> /*page*/) {
  std::vector<WarTally> all = WarPlayersOf(player, period);
  // The own row is made from the full list, so players beyond the requested number still see their
  // place.
  UnionAWAllPlayerRankingData ranking{OwnWarPlayerRow(player, all), kEmpty};
  // A request for 50 with 12 tallies gives 12 rows; zero or a negative number gives none.
  for (int32_t index = 0; index < std::min(most, int32_t(all.size())); ++index)
    ranking.PlayerRank.push_back(WarPlayerRow(player.server, all[size_t(index)], index + 1));
  return ranking;
});

Command getWarGuildRewards("ServerWarGetUnionRankingRewards", [](Player& player,
                                                                 std::string period) {
  auto type = IsWarWeek(period) ? WarRewardType::GuildWeek : WarRewardType::GuildSeason;
  return UnionAWRankingRewardData{OwnWarGuildRow(player, WarGuildRows(player, period)),
                                  WarRewardsOf(type)};
});

Command getWarPlayerRewards("ServerWarGetPlayerRankingRewards", [](Player& player,
                                                                   std::string period) {
  auto type = IsWarWeek(period) ? WarRewardType::PlayerWeek : WarRewardType::PlayerSeason;
  return UnionAWPlayerRankingRewardData{OwnWarPlayerRow(player, WarPlayersOf(player, period)),
                                        WarRewardsOf(type)};
});

Command getWarMatchRewards("ServerWarGetRewardWinLose", [](Player&) {
  List<Ptr<UnionAWRewardWinLose>> rewards = kEmpty;
  // The prize for winning comes first, then the one for losing.
  for (bool isWin : {true, false}) {
    auto reward = New<UnionAWRewardWinLose>();
    reward->isWin = isWin;
    ListAsProps(*reward, WarMatchPrize(isWin));
    rewards.push_back(reward);
  }
  return rewards;
});

Command getWarMatchResult("GetDailyMatchResult", [](Player& player) {
  // Comes first because both the last result and the player's payment are read below.
  SettleWarMatches(player.server);
  auto& results = SettledWarLedger(player.server).LastResults;
  auto last = std::ranges::find(results, WarGuildOf(player).id, &WarResult::GuildId);
  if (last == results.end()) throw Refusal("Your Alliance hasn't fought yet");
  // A copy, since its fighters are sorted below and the ledger's own result must keep its order.
  WarResult result = *last;
  UnionAWDailySummary summary;
  summary.IsWin = result.IsWin;
  summary.MatchPoint = WarMatchPoints(result);
  summary.LanePoint = WarLanePoints(result);
  // Every fighter is credited with the guild's share on top of their own: with 30 for the match,
  // 12 for the lanes and 5 personal points, a fighter shows 47.
  int32_t ofGuild = summary.MatchPoint + summary.LanePoint;
  std::ranges::stable_sort(result.Fighters, std::greater(), &WarResult::Fighter::Defeated);
  for (auto& fighter : result.Fighters) {
    // Once three are listed the place stays at 4. The loop still goes on, because the player may
    // come later among the fighters.
    if (auto place = int32_t(summary.TopPlayers.size()) + 1; place <= 3) {
      WarTally tally{.Id = fighter.RoleId,
                     .GuildId = result.GuildId,
                     .Points = ofGuild + WarPersonalPoints(fighter),
                     .Defeated = fighter.Defeated};
      summary.TopPlayers.push_back(WarPlayerRow(player.server, tally, place));
    }
    if (fighter.RoleId != player.id) continue;
    summary.PersonalPoint = WarPersonalPoints(fighter);
    summary.NumEnemyDefeat = fighter.Defeated;
  }
  summary.TotalBattlePoint = ofGuild + summary.PersonalPoint;
  // Saves of earlier releases don't tell what a match has paid, which was always the whole prize.
  const auto& career = player.Own<WarCareer>("WarCareer");
  // Match 0 is ruled out because a career that hasn't been paid has PaidMatch 0 too. The prize is
  // shown only if this match is the one last paid to the player.
  if (result.Match && career.PaidMatch == result.Match)
    ListAsProps(summary,
                career.PaidForMatch.empty() ? WarMatchPrize(result.IsWin) : career.PaidForMatch);
  return summary;
});

Command getWarPeriodResult("GetCurrentRankReward", [](Player& player, std::string period) {
  const WarLedger& ledger = SettledWarLedger(player.server);
  WarGuild guild = WarGuildOf(player);
  bool isWeek = IsWarWeek(period);
  // For the week the place is counted within the guild's group, for the season among all guilds.
  // Points and place are the guild's, while the prize below is the player's own.
  auto guilds = isWeek ? OfWarGroup(ledger.Week.Guilds, guild.group) : ledger.Season.Guilds;
  UnionAWWeekSeasonSumary summary;
  summary.Rank = WarMedal(ledger, guild.id);
  summary.Point = FindWarTally(guilds, guild.id).Points;
  summary.RankIndex = WarPlace(guilds, guild.id);
  ListAsProps(summary,
              isWeek ? WarWeekPrize(ledger, player.id) : WarSeasonPrize(ledger, player.id));
  return summary;
});

Command getWarBravest("GetBravestPlayer", [](Player& player) {
  List<Ptr<UnionAWBravestPlayer>> rows = kEmpty;
  // A copy, so that reversing it leaves the ledger with the oldest first.
  auto newestFirst = SettledWarLedger(player.server).BravestPlayers;
  std::ranges::reverse(newestFirst);
  for (auto& best : newestFirst) {
    if (best.GuildId != player.data.UnionId) continue;
    // Name and avatar are read from the character as it is now; the ledger keeps only the id.
    auto& data = FindCharacter(player.server, best.RoleId).data;
    rows.push_back(New<UnionAWBravestPlayer>(
        UnionAWBravestPlayer{best.MatchName, best.RoleId, data.Name, best.Points, data.Avatar}));
  }
  return rows;
});

}  // namespace
}  // namespace Sandbox
