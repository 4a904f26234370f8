/*
 * Lets players guess the three best guilds of an event, shows how many back each guild and pays
 * for the tasks that a bet has won. Bets are shared on the server and dropped as soon as the event
 * number changes, so keepWonBets notes the won tasks with the player when an event closes. Claims
 * are kept as the day on which each task was last paid, which limits a task to one prize a day.
 * StateOfTask brings these together for the reminder, the list and the claim.
 */
#include <algorithm>
#include <map>

#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/kingdom/boards/Standings.h"
#include "sandbox/world/GuildFights.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"

// Predictions of the three best guilds, which are made while the last round is grouping.
namespace Sandbox::GuildWar {
namespace {

constexpr size_t kPredictedPlaces = 3;
constexpr const char* kUnchanged = "0";
// Goes to the player as a number: 0, 1 or 2. It is unscoped so that it converts by itself.
enum ClaimState : int32_t { kNotEarned, kReady, kClaimed };

using Bet = std::vector<std::string>;  // a guild's id for each place; empty where none is chosen

struct Bets {
  int64_t EventNumber = 0;
  Map<std::string, Bet> OfPlayers;
  FIELDS(EventNumber, OfPlayers)
};

struct BetClaims {
  Map<int32_t, int64_t> DayOfTask;
  FIELDS(DayOfTask)
};

struct BetTask {
  int32_t id;
  size_t chosen, right;  // how many places it needs
  int32_t scales, gems;
};

// The first task needs three chosen places and none right, so it can be won while the event still
// runs. The second needs one right place, the third all three.
constexpr BetTask kBetTasks[] = {{1, 3, 0, 100, 20}, {2, 1, 1, 200, 50}, {3, 3, 3, 600, 150}};

Items PrizeOfTask(const BetTask& task) {
  return {{kDragonScale, task.scales}, {Props::Gems, task.gems}};
}

Map<std::string, Bet>& BetsOf(Server& server, const Event& event) {
  Bets& bets = server.Shared<Bets>("GuildWarBets");
  // The exchange returns the number stored before, so the bets are cleared once, on the first call
  // for another event. A call with an older event would wipe the bets of the newer one.
  if (std::exchange(bets.EventNumber, event.Number) != event.Number) bets.OfPlayers.clear();
  return bets.OfPlayers;
}

Bet BetOf(Player& player, const Event& event) {
  // Who hasn't bet gets three empty places, so that callers can index all of them.
  return BetsOf(player.server, event).Get(player.id, Bet(kPredictedPlaces));
}

// The order in which the guilds went into the last round, which its battle doesn't change.
std::vector<const Guild*> Favourites(const Event& event) {
  // The pointers lead into the event's own list and hold only as long as that isn't changed.
  std::vector<const Guild*> guilds;
  for (auto& guild : event.Guilds) guilds.push_back(&guild);
  // Rank points decide and dragon points break a tie, so 30 with 5 stands before 20 with 90. The
  // last round is left out, and guilds equal in both keep the event's order.
  std::ranges::stable_sort(guilds, std::greater(), [](const Guild* guild) {
    std::pair<int32_t, int32_t> points;
    for (size_t round = 0; round < kRounds - 1 && round < guild->Rounds.size(); ++round) {
      points.first += guild->Rounds[round].RankPoint;
      points.second += guild->Rounds[round].DragonPoint;
    }
    return points;
  });
  return guilds;
}

// A rival goes down the favourites and takes about every second one, always the same in an event.
Bet BetOfRival(const std::vector<const Guild*>& favourites, const std::string& roleId,
               int64_t event) {
  // Each bit of the hash decides about one guild, the lowest bit first. The bits 1101 take the
  // first, third and fourth favourite. The bet may end up with fewer than three guilds.
  size_t whims = std::hash<std::string>()(roleId + "/" + std::to_string(event));
  Bet bet;
  for (size_t index = 0; index < favourites.size() && bet.size() < kPredictedPlaces; ++index) {
    if (whims % 2) bet.push_back(favourites[index]->Id);
    whims /= 2;
  }
  return bet;
}

Command getPredictions("DKGetPredictions", [](Player& player) {
  const Event& event = VisitEvent(player);
  auto favourites = Favourites(event);
  // A bet counts for a guild no matter on which place it stands.
  std::map<std::string, int32_t> backers;
  for (auto& [roleId, bet] : BetsOf(player.server, event))
    for (auto& id : bet) ++backers[id];
  // The bets of rivals aren't stored but worked out on each call, which needs them to come out the
  // same each time. They count only from the last round on.
  for (const Member& member : event.Members)
    if (event.Round == kRounds && IsRivalId(member.RoleId))
      for (auto& id : BetOfRival(favourites, member.RoleId, event.Number)) ++backers[id];

  DKPredictionDataCollection reply{kEmpty, kEmpty};
  reply.MyPrediction.Edit() = BetOf(player, event);
  for (const Guild* guild : favourites)
    reply.AllPredictions.push_back(New<DKPredictionData>(guild->Id, guild->Name, guild->ServerId,
                                                         backers[guild->Id], guild->Logo));
  return reply;
});

Command setPrediction("DKSetPrediction", [](Player& player, List<std::string> guildIds) {
  if (Now().round != kRounds || Now().stage != Stage::Grouping)
    throw Refusal("Predictions are closed");
  if (guildIds.size() != kPredictedPlaces) throw Refusal("Name three places");
  const Event& event = VisitEvent(player);
  // The changes are made on a copy, so a refusal further down leaves the stored bet as it was.
  Bet bet = BetOf(player, event);
  for (size_t place = 0; place < kPredictedPlaces; ++place) {
    // This place keeps its earlier choice.
    if (guildIds[place] == kUnchanged) continue;
    if (!event.FindGuild(guildIds[place])) throw Refusal("This Alliance doesn't take part");
    bet[place] = guildIds[place];
  }
  // Checked after merging, because a new choice can clash with a kept one: a bet on A, B, C with
  // the request 0, A, 0 would become A, A, C.
  for (auto& id : bet)
    if (!id.empty() && std::ranges::count(bet, id) > 1)
      throw Refusal("You chose this Alliance for another place");
  BetsOf(player.server, event)[player.id] = bet;
});

Map<int32_t, int64_t>& ClaimDaysOf(Player& player) {
  return player.Own<BetClaims>("GuildWarBetClaims").DayOfTask;
}

bool IsWon(Player& player, const BetTask& task, const Event& event) {
  Bet bet = BetOf(player, event);
  auto winners = RankedGuilds(event);
  size_t chosen = 0, right = 0;
  // With only two guilds in the ranking, at most two places count, as chosen or as right.
  for (size_t place = 0; place < kPredictedPlaces && place < winners.size(); ++place) {
    chosen += !bet[place].empty();
    // Until all rounds are counted the ranking can still change, so no place is right before.
    right += event.CountedRounds == kRounds && bet[place] == winners[place]->Id;
  }
  return chosen >= task.chosen && right >= task.right;
}

// For a day that is over: marks the task as claimed if it wasn't, and returns its prize.
Items TakeLeftPrize(Player& player, const BetTask& task, int64_t day) {
  return MarkPaid(ClaimDaysOf(player)[task.id], day) ? PrizeOfTask(task) : Items();
}

// The tasks that were won in the events of a day.
struct WonBets {
  int64_t Day = 0;
  Map<int32_t, bool> Tasks = kEmpty;
  FIELDS(Day, Tasks)
};

Payout PayOutBets(Player& player, const WonBets& won) {
  Payout payout;
  for (auto& task : kBetTasks)
    if (won.Tasks.Get(task.id)) AddItems(payout.unclaimed, TakeLeftPrize(player, task, won.Day));
  return payout;
}

const PeriodRecord<WonBets> wonBets("GuildWarWonBets", &WonBets::Day, Today, kLetterTitle,
                                    PayOutBets);

CloseListener keepWonBets([](Player& player, const Event& event, int64_t day) {
  WonBets won{day};
  for (auto& task : kBetTasks)
    if (IsWon(player, task, event)) won.Tasks[task.id] = true;
  // StateOfTask offers only today's wins, so those of a day that is over go out by mail at once.
  if (day < Today().number) return MailPayout(player, kLetterTitle, PayOutBets(player, won));
  // Added one by one to the day's record, so that wins from another event of the same day remain.
  for (auto& [id, isWon] : won.Tasks) wonBets.Of(player).Tasks[id] = true;
});

ClaimState StateOfTask(Player& player, const BetTask& task) {
  // This comes first, so a task that was paid today stays claimed even if another event wins it
  // again.
  if (ClaimDaysOf(player).Get(task.id) == Today().number) return kClaimed;
  // Wins of closed events are looked up before the current event, whose bets may still win.
  bool isWon = wonBets.Of(player).Tasks.Get(task.id) ||
               (HasVisited(player) && IsWon(player, task, CurrentEvent(player.server)));
  return isWon ? kReady : kNotEarned;
}

GuildReminder remindOfBets(EBadgeIDEnum::DragonKingdom_Bets, [](Player& player, auto&) {
  return std::ranges::any_of(kBetTasks,
                             [&](auto& task) { return StateOfTask(player, task) == kReady; });
});

Command getPredictionTasks("DKGetPredictionRewards", [](Player& player) {
  List<Ptr<DKPredictionRewardData>> rows;
  for (auto& task : kBetTasks) {
    auto row = New<DKPredictionRewardData>();
    row->Id = task.id;
    row->CanReceive = StateOfTask(player, task);
    for (auto& item : PrizeOfTask(task)) {
      row->PropsId.push_back(item.Id);
      row->PropsCount.push_back(int32_t(item.Count));
    }
    rows.push_back(row);
  }
  return rows;
});

Command claimPredictionTask("DKReceivePredictionReward", [](Player& player, int64_t id) {
  auto task = std::ranges::find(kBetTasks, id, &BetTask::id);
  // The end must be ruled out before the task is read. An unknown id gets the same answer as a
  // task that isn't ready.
  if (task == std::end(kBetTasks) || StateOfTask(player, *task) != kReady)
    throw Refusal("There is nothing to claim");
  // TakeLeftPrize looks at the same entry, so what is claimed here isn't mailed again later.
  ClaimDaysOf(player)[id] = Today().number;
  GrantAndShow(player, PrizeOfTask(*task));
});

}  // namespace
}  // namespace Sandbox::GuildWar
