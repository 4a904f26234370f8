/*
 * Runs a ladder of 300 places, in which a winner takes over the place of the beaten holder. The
 * ladder is shared by the server and dealt out anew when it is first read on a new day, while each
 * player's tickets, offer, log and claims lie in a PeakCareer. A challenge must name a place from
 * the current offer; it costs a ticket, goes through FightDuel and ends in TakePeakPlace and the
 * logs. Rivals attack back through RivalAttacks, by the same exchange of places. The start of a
 * day clears the daily counts and mails the prizes that are due.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "records/modes/PeakRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/arena/Duels.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"
#include "sandbox/world/Stores.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kPeakPlaces = 300, kPeakPlacesListed = 100, kPeakRivals = 10;
constexpr size_t kOfferedPlaces = 6, kOfferedFromOwn = 2;
constexpr int32_t kMostQuickWins = 10;

// The player's own share

struct PeakCareer {
  // 0 means that the player has never held a place. Otherwise a smaller number is better.
  int32_t BestRank = 0;
  int32_t Refreshes = 0, TicketsBought = 0;  // today
  // 0 until the first count has started the countdown.
  int32_t SecondsToTicket = 0;
  // Besides measuring the time passed, this identifies the latest count, so that older timers can
  // tell they are outdated.
  int64_t TicketsCountedAt = 0;
  Map<int32_t, bool> RewardsTaken;
  List<Ptr<TopBattlePeakLogData>> Log;
  List<int32_t> Offer;  // of ranks, until a fight, a refresh or midnight
  Difficulty Match;
  RivalAttacks Attacks;
  PrizeClaims Claims;
  FIELDS(BestRank, Refreshes, TicketsBought, SecondsToTicket, TicketsCountedAt, RewardsTaken, Log,
         Offer, Match, Attacks, Claims)
};

PeakCareer& PeakCareerOf(Player& player) { return player.Own<PeakCareer>("PeakCareer"); }
RivalAttacks& AttacksAtPeakOn(Player& player) { return PeakCareerOf(player).Attacks; }

void AddDueTickets(Player& player) {
  if (!HasLevelFor(player, Feature::PeakArena)) return;
  PeakCareer& career = PeakCareerOf(player);
  // On the first call the old time is 0 and `passed` is enormous. That does no harm, because the
  // branch for a countdown of 0 doesn't use it.
  int64_t now = Time::UnixSeconds(), passed = now - std::exchange(career.TicketsCountedAt, now);
  if (career.SecondsToTicket == 0) {
    career.SecondsToTicket = Peak::SecondsPerTicket();
  } else {
    int64_t tickets = player.Count(Props::PeakTicket);
    player.Add(Props::PeakTicket,
               Peak::CountDownToTickets(career.SecondsToTicket, tickets, passed));
  }
  // Each count sets a timer, which does nothing if there was another one meanwhile.
  player.server.After(career.SecondsToTicket, [&player, now] {
    if (PeakCareerOf(player).TicketsCountedAt == now) AddDueTickets(player);
  });
}

// The ladder

// All places are held: the first ten by this server's strongest rivals, and the others by players
// of other servers, who are the stronger the higher they stand. Each day they come anew, and only
// players keep their places.
struct PeakLadder {
  int64_t Day = 0;                    // of the server, for which it was dealt out
  Map<int32_t, std::string> Holders;  // role ids by rank
  FIELDS(Day, Holders)
};

// Some are weaker than their place, which others will notice.
std::string DrawStranger(int32_t rank, std::set<std::string>& drawn) {
  // The index falls evenly with the rank, before the random part is taken off: place 11 starts
  // from 48, place 155 from 36 and place 300 from 24.
  constexpr int32_t kStrongest = 49, kWeakest = 24, kMostBelow = 12;
  double height = double(kPeakPlaces - rank) / (kPeakPlaces - kPeakRivals);
  int32_t index = int32_t(std::lerp(kWeakest, kStrongest, height)) - Random::Range(0, kMostBelow);
  std::string id;
  // An id that is already drawn is replaced by trying the next lower index in a random band, and
  // below 0 the index wraps round to the top. The loop ends only if there are more foreign ids
  // than places to fill.
  do {
    index = (index + kRivalCount) % kRivalCount;
    id = ForeignRivalId(Random::Range(0, kForeignBands), index--);
  } while (!drawn.insert(id).second);
  return id;
}

void DealPeakPlaces(Server& server, PeakLadder& ladder) {
  ladder.Day = ServerOpenDay(server);
  // The day is part of the seed, so each day has a seed of its own.
  SeededChance chance(fmt::format("peak {}", ladder.Day));
  std::set<std::string> drawn;
  auto rivals = Rivals(server);
  // Sorted from weak to strong, so that the strongest one left is always at the back. There must
  // be a rival for each of the first ten places that no player holds.
  std::ranges::stable_sort(rivals, {}, [](Player* rival) { return PowerOf(*rival); });
  for (int32_t rank = 1; rank <= kPeakPlaces; ++rank) {
    std::string& holder = ladder.Holders[rank];
    // A place held by a player uses up no rival: if a player is third, the three strongest rivals
    // get places 1, 2 and 4.
    if (!holder.empty() && !IsRivalId(holder)) continue;
    if (rank > kPeakRivals) {
      holder = DrawStranger(rank, drawn);
    } else {
      holder = rivals.back()->id;
      rivals.pop_back();
    }
  }
}

Map<int32_t, std::string>& PeakHolders(Server& server) {
  auto& ladder = server.Shared<PeakLadder>("Peak");
  // Whoever reads the ladder first on a new day causes the dealing, so go through this function
  // rather than to the shared record.
  if (ladder.Day != ServerOpenDay(server)) DealPeakPlaces(server, ladder);
  return ladder.Holders;
}

// 0 for a player who has none.
int32_t PeakRankOf(Player& player) {
  for (auto& [rank, roleId] : PeakHolders(player.server))
    if (roleId == player.id) return rank;
  return 0;
}

Player& HolderOf(Server& server, int32_t rank) {
  // The rank must be from 1 to 300, as other places have no holder.
  return FindCharacter(server, PeakHolders(server).Get(rank));
}

template <class Row>
Ptr<Row> RowOfPlace(Player& player, int32_t rank) {
  auto row = New<Row>();
  FillFace(*row, HolderOf(player.server, rank));
  // Not every row type has an Index, and those without one compile all the same.
  if constexpr (requires { row->Index; }) row->Index = rank;
  return row;
}

// Returns the player's own place, and of those in reach above it the ones whose holders are the
// best match. After an offer the next best follow, and after the last the first again. Near the top
// so few places are in reach that every offer is the same.
std::vector<int32_t> NextPeakOffer(Player& player) {
  auto& offer = PeakCareerOf(player).Offer;
  // A player without a place counts as standing just below the last one, at 301.
  int32_t own = PeakRankOf(player), from = own ? own : kPeakPlaces + 1;
  std::vector<int32_t> above;
  // The reach grows with the distance from the top. From 205 it covers places 187 to 204, from 301
  // places 275 to 300, and from 5 places 2 to 4. From 1 it is empty.
  for (int32_t rank = std::max(1, from * 12 / 13 - 2); rank < from; ++rank) above.push_back(rank);
  // The best match is the holder whose power is closest to this, not the weakest one. With 0.65
  // and a power of 10,000 it is 6,500.
  double power = double(PowerOf(player)) * PeakCareerOf(player).Match.Power;
  std::ranges::stable_sort(above, {}, [&](int32_t rank) {
    return std::abs(double(PowerOf(HolderOf(player.server, rank))) - power);
  });
  auto isOffered = [&](int32_t rank) { return std::ranges::count(offer, rank) > 0; };
  // Finds where the previous offer ends in the sorted places. If A to D of A to H were shown, the
  // rotation puts E first. After E to H no such pair exists, so the list starts from A again, as
  // it does when there was no offer.
  auto last = std::ranges::adjacent_find(
      above, [&](int32_t rank, int32_t next) { return isOffered(rank) && !isOffered(next); });
  if (last != above.end()) std::ranges::rotate(above, last + 1);
  // Room for the own place and the one below it. Place 300 has only itself to show, and a player
  // without a place leaves all six to those above.
  size_t fromOwn = std::min(kOfferedFromOwn, size_t(kPeakPlaces + 1 - from));
  above.resize(std::min(above.size(), kOfferedPlaces - fromOwn));

  std::vector<int32_t> ranks = above;
  // Where too few places lie above, more from below fill the list: the holder of place 1 sees 1 to
  // 6.
  for (int32_t rank = from; rank <= kPeakPlaces && ranks.size() < kOfferedPlaces; ++rank)
    ranks.push_back(rank);
  std::ranges::sort(ranks);
  return ranks;
}

const List<int32_t>& OfferedRanks(Player& player) {
  auto& offer = PeakCareerOf(player).Offer;
  // The choice is stored, because a challenge is later checked against it and a refresh goes on
  // from it.
  if (offer.empty()) offer = List(NextPeakOffer(player));
  return offer;
}

List<Ptr<TopBattlePeakListData>> OfferedPlaces(Player& player) {
  List<Ptr<TopBattlePeakListData>> rows;
  for (int32_t rank : OfferedRanks(player))
    rows.push_back(RowOfPlace<TopBattlePeakListData>(player, rank));
  return rows;
}

Ptr<TopBattlePeakData> RewardStateOf(Player& player) {
  // Only the two fields that the reward rules are asked about here are filled. GetPeak adds the
  // others.
  auto ladder = New<TopBattlePeakData>();
  ladder->HistoryRanking = PeakCareerOf(player).BestRank;
  ladder->RankingRewards = PeakCareerOf(player).RewardsTaken;
  return ladder;
}

Command getPeakLadder("GetPeak", [](Player& player) {
  // Comes first, so that the countdown sent below is up to date.
  AddDueTickets(player);
  PeakCareer& career = PeakCareerOf(player);
  auto ladder = RewardStateOf(player);
  for (int32_t rank : {1, 2, 3})
    ladder->Top3.push_back(RowOfPlace<TopBattlePeakListData>(player, rank));
  ladder->List = OfferedPlaces(player);
  ladder->MyRanking = PeakRankOf(player);
  ladder->RefreshNum = career.Refreshes;
  ladder->RefreshTime = career.SecondsToTicket;
  ladder->PeakTicketTimes = career.TicketsBought;
  ladder->Log = career.Log;
  return ladder;
});

Command refreshPeakOffer("RefreshPeakList", [](Player& player) {
  PeakCareer& career = PeakCareerOf(player);
  if (career.Refreshes >= Peak::RefreshesADay()) throw Refusal("No refreshes are left today");
  // This makes sure that there is a current offer, since NextPeakOffer goes on from the stored
  // one. The comparison comes before the payment, so that nobody pays gems for the same list.
  auto& shown = OfferedRanks(player);
  auto next = NextPeakOffer(player);
  if (std::ranges::equal(next, shown))
    throw Refusal("Everyone within your reach is listed already");
  Pay(player, {{Props::Gems, Peak::RefreshGems()}});
  ++career.Refreshes;
  career.Offer = List(std::move(next));
  return OfferedPlaces(player);
});

Command getPeakRanking("GetPeakRank", [](Player& player) {
  List<Ptr<DragonExploringRankListData>> rows;
  for (int32_t rank = 1; rank <= kPeakPlacesListed; ++rank)
    rows.push_back(RowOfPlace<DragonExploringRankListData>(player, rank));
  return rows;
});

// Fights

Items RewardsOfWins(int64_t wins) {
  return {{Props::PeakCoin, 20 * wins}, {Props::Gold, 3000 * wins}};
}

void PayPeakTickets(Player& player, int32_t count) {
  RequireLevelFor(player, Feature::PeakArena);
  // The time passed has to be counted with the tickets held until now, before the payment changes
  // their number.
  AddDueTickets(player);
  Pay(player, {{Props::PeakTicket, count}});
  // Quick wins pass through here too, so they also entitle the player to the prizes of the day and
  // the week.
  PeakCareerOf(player).Claims.NoteFight();
}

// The holder of the place gets the winner's, or none.
void TakePeakPlace(Player& winner, int32_t rank) {
  auto& holders = PeakHolders(winner.server);
  // Must be read before the exchange, after which the winner would stand in two places.
  int32_t left = PeakRankOf(winner);
  std::string loserId = std::exchange(holders[rank], winner.id);
  // Someone who wins at 190 coming from 205 sends the loser to 205. If the winner had no place,
  // the loser drops off the ladder.
  if (left) holders[left] = loserId;
  // Offers depend on the own rank, so those of both are dropped. Rivals have none to drop.
  for (auto& id : {winner.id, loserId})
    if (!IsRivalId(id)) PeakCareerOf(winner.server.FindPlayer(id)).Offer = kEmpty;
  if (IsRivalId(winner.id)) return;
  int32_t& best = PeakCareerOf(winner).BestRank;
  // The first place won is taken as it is, because the minimum with 0 would stay 0 for good.
  best = best ? std::min(best, rank) : rank;
}

// Both ranks are those after the fight.
void LogPeakFight(Player& player, Player& enemy, bool attacked, bool won, int64_t time) {
  // Callers may pass both sides of a fight without checking which of them is a player.
  if (IsRivalId(player.id)) return;
  auto entry = New<TopBattlePeakLogData>();
  entry->Challenge = attacked;
  entry->Win = won;
  entry->MyRanking = PeakRankOf(player);
  entry->CreatTime = int32_t(time);
  entry->EnemyRanking = PeakRankOf(enemy);
  entry->EnemyLevel = enemy.data.GameData->Level;
  entry->EnemyName = enemy.data.Name;
  entry->EnemyRoleType = enemy.data.RoleType;
  entry->EnemyRoleId = enemy.id;
  entry->EnemyServerId = enemy.data.ServerId;
  AddToLog(PeakCareerOf(player).Log, entry);
}

Ptr<PvPBattleData> ChallengeAtPeak(Player& player, int32_t rank, std::string roleId,
                                   std::string /*robotId*/) {
  int32_t before = PeakRankOf(player);
  // The offer also shows the player's own place and lower ones, which can't be challenged.
  // Comparing the role id catches a place that has changed hands since the list was sent. All this
  // is checked before a ticket is spent.
  if (std::ranges::count(OfferedRanks(player), rank) == 0 || (before && rank >= before) ||
      PeakHolders(player.server).Get(rank) != roleId)
    throw Refusal("The ranking has changed. Choose your opponent again");
  PayPeakTickets(player, 1);
  // Looked up before the places change, since afterwards the winner would be found at this rank.
  Player& holder = HolderOf(player.server, rank);
  auto duel = FightDuel(player, FighterOf(holder), RewardsOfWins(1));
  bool won = duel->BattleData->IsWin;
  PeakCareerOf(player).Match.NoteResult(won);
  PeakCareerOf(player).Offer = kEmpty;
  if (won) TakePeakPlace(player, rank);
  // These are the ranks after the fight, with 0 for no place. A win at 190 from 205 gives 190 and
  // 205, a defeat 205 and 190.
  duel->SelfRankInit = won ? rank : before;
  duel->TargetRankInit = won ? before : rank;
  LogPeakFight(player, holder, true, won, Time::UnixSeconds());
  LogPeakFight(holder, player, false, !won, Time::UnixSeconds());
  return duel;
}
Command challengeAtPeak("PeakChallenge", &ChallengeAtPeak);

Command winQuickly("QuickWin", [](Player& player, int32_t count) {
  if (count < 1 || count > kMostQuickWins) throw Refusal("Invalid count");
  // Nothing is fought here, so the rank, the offer and the difficulty stay as they are.
  int32_t rank = PeakRankOf(player);
  if (rank == 0 || rank == kPeakPlaces) throw Refusal("Nobody is ranked below you");
  PayPeakTickets(player, count);
  GrantAndShow(player, RewardsOfWins(count));
  return RewardsOfWins(count);
});

// The strongest of those who stand a little lower attacks.
void AttackAtPeak(Player& defender, int64_t time) {
  int32_t own = PeakRankOf(defender);
  if (own == 0) return;
  Player* attacker = nullptr;
  // From place 30 this looks at 31 to 55, and from 165 at 166 to 235. Places held by players are
  // passed over, and of equally strong rivals the lowest is chosen.
  for (int32_t rank = own + 1; rank <= std::min(own + own / 3 + 15, kPeakPlaces); ++rank) {
    Player& holder = HolderOf(defender.server, rank);
    if (IsRivalId(holder.id) && (!attacker || PowerOf(holder) >= PowerOf(*attacker)))
      attacker = &holder;
  }
  if (!attacker) return;
  bool isLost = BeatsInDuel(*attacker, defender);
  // The attacker always has a place, so a defeated player moves down to it and never falls off the
  // ladder.
  if (isLost) TakePeakPlace(*attacker, own);
  LogPeakFight(defender, *attacker, false, !isLost, time);
}

// Tickets, rewards and the store

Command buyPeakTickets("BuyPeakTicket", [](Player& player, int32_t count) {
  PeakCareer& career = PeakCareerOf(player);
  // Subtracting on the right keeps a huge count from overflowing, as a sum with the tickets
  // already bought could.
  if (count < 1 || count > Peak::TicketPurchasesADay() - career.TicketsBought)
    throw Refusal("No purchases are left today");
  // Settles the time passed before the purchase raises the number of tickets.
  AddDueTickets(player);
  AssertUpdate price = Peak::TicketPrice();
  Pay(player, {{price.Id, price.Count * count}});
  career.TicketsBought += count;
  player.Add(Props::PeakTicket, count);
});

Command claimBestRankRewards("ReceiveRankingRewards", [](Player& player) {
  if (!Peak::HasClaimableReward(RewardStateOf(player))) throw Refusal("There is nothing to claim");
  Items rewards;
  for (auto& row : Peak::BestRankRows()) {
    // The state is built again for each row, so it includes the rewards marked in earlier rounds.
    // All of them are then granted together.
    if (!Peak::IsClaimable(RewardStateOf(player), *row)) continue;
    PeakCareerOf(player).RewardsTaken[row->Id] = true;
    AddItems(rewards, ItemsOf(row->Reward));
  }
  GrantAndShow(player, rewards);
});

Command getPeakStore("GetPeakShopData", [](Player& player) {
  UnionData store;
  store.DailyShop = GoodsOfStore(player, kPeakStore);
  return store;
});

Command buyFromPeakStore("BuyPeakShopItem", [](Player& player, int32_t configId, int32_t count) {
  RequireLevelFor(player, Feature::PeakArena);
  return BuyFromStore(player, kPeakStore, configId, count);
});

void EnterPeak(Player& player) {
  if (!HasLevelFor(player, Feature::PeakArena)) return;
  // Both calls catch up on the time away and leave a timer behind, so they are needed at every
  // login as well as on unlocking.
  AddDueTickets(player);
  RivalAttacks::Run(player, AttacksAtPeakOn, AttackAtPeak);
}
Arrival returnToPeak(EnterPeak);

Unlocked openPeak(Feature::PeakArena, [](Player& player) {
  // Fills the tickets up to the cap. The bound of 0 keeps a player who already holds more from
  // losing some.
  player.Add(Props::PeakTicket,
             std::max<int64_t>(Peak::TicketCap() - player.Count(Props::PeakTicket), 0));
  EnterPeak(player);
});

NewDay beginPeakDay([](Player& player) {
  PeakCareer& career = PeakCareerOf(player);
  career.Refreshes = career.TicketsBought = 0;
  career.Offer = kEmpty;
  // Reading the rank may deal out the new day's ladder, but players keep their places, so it is
  // still the rank with which the old day ended.
  int32_t rank = PeakRankOf(player);
  if (career.Claims.TakeDaily())
    MailArenaPrize(player, "Peak Arena: the day's rewards", "You ended the day in place {0}.", rank,
                   PrizeOfPlace(Peak::kDailyRewards, rank));
  if (career.Claims.TakeWeekly()) {
    MailArenaPrize(player, "Peak Arena: the week's rewards", "You ended the week in place {0}.",
                   rank, PrizeOfPlace(Peak::kWeeklyRewards, rank));
  }
});

// The veteran has won two fights, and claimed only the lowest reward.
Veteran peakCareer([](Player& player) {
  int64_t time = Time::UnixSeconds() - kSecondsOfDay;
  TakePeakPlace(player, 205);
  // The holder is fetched before each exchange for the same reason as in a challenge. Raising the
  // time by a second keeps the two log entries in order.
  for (int32_t rank : {190, 165}) {
    Player& holder = HolderOf(player.server, rank);
    TakePeakPlace(player, rank);
    LogPeakFight(player, holder, true, true, ++time);
  }
  PeakCareerOf(player).RewardsTaken[Peak::BestRankRows().back()->Id] = true;
});

}  // namespace
}  // namespace Sandbox
