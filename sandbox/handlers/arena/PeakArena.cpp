#include <algorithm>
#include <cmath>
#include <set>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Arenas.h"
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

constexpr int32_t kPeakPlaces = 300, kPeakPlacesListed = 100, kPeakRivals = 20;
constexpr size_t kOfferedPlaces = 6, kOfferedAbove = 4;
constexpr int32_t kMostQuickWins = 10;

// The player's own share

struct PeakCareer {
  int32_t BestRank = 0;
  int32_t Refreshes = 0, TicketsBought = 0, Defeats = 0;  // today
  int32_t SecondsToTicket = 0;
  int64_t TicketsCountedAt = 0;
  Map<int32_t, bool> RewardsTaken;
  List<Ptr<TopBattlePeakLogData>> Log;
  Difficulty Robots;
  RivalAttacks Attacks;
  PrizeClaims Claims;
  FIELDS(BestRank, Refreshes, TicketsBought, Defeats, SecondsToTicket, TicketsCountedAt,
         RewardsTaken, Log, Robots, Attacks, Claims)
};

PeakCareer& PeakCareerOf(Player& player) { return player.Own<PeakCareer>("PeakCareer"); }
RivalAttacks& AttacksAtPeakOn(Player& player) { return PeakCareerOf(player).Attacks; }

// No timer does this: the client adds due tickets itself, and would add a pushed one again.
void AddDueTickets(Player& player) {
  if (!HasLevelFor(player, Feature::PeakArena)) return;
  PeakCareer& career = PeakCareerOf(player);
  int64_t now = Time::UnixSeconds(), passed = now - std::exchange(career.TicketsCountedAt, now);
  if (career.SecondsToTicket == 0) {
    career.SecondsToTicket = Peak::SecondsPerTicket();
  } else {
    int64_t tickets = player.Count(Props::PeakTicket);
    player.Add(Props::PeakTicket,
               Peak::CountDownToTickets(career.SecondsToTicket, tickets, passed));
  }
}

// The ladder

// Robots hold the places that nobody has taken.
struct PeakPlaces {
  Map<int32_t, std::string> Holders;  // role ids by rank
  FIELDS(Holders)
};

// At first the strongest third of the rivals stands on it, ever further apart.
int32_t FirstPeakRankOf(int32_t rivalsAbove) {
  return 1 + rivalsAbove + rivalsAbove * rivalsAbove / 2;
}

Map<int32_t, std::string>& PeakHolders(Server& server) {
  auto& holders = server.Shared<PeakPlaces>("Peak").Holders;
  if (holders.empty()) {
    for (int32_t i = 0; i < kPeakRivals; ++i)
      holders[FirstPeakRankOf(i)] = RivalId(kRivalCount - 1 - i);
  }
  return holders;
}

// 0 for a player who has none.
int32_t PeakRankOf(Player& player) {
  for (auto& [rank, roleId] : PeakHolders(player.server))
    if (roleId == player.id) return rank;
  return 0;
}

// Any robot is a match for the player who sees it. The higher it stands, the harder it is to beat.
const PeakRobotConfig& RobotAt(Player& player, int32_t rank) {
  SeededChance chance(fmt::format("robot {} {}", rank, Today().number));
  double share = PeakCareerOf(player).Robots.Power * (1.2 - 0.03 * std::log2(rank));
  double power = double(PowerOf(player)) * (share + Random::Range(-0.05f, 0.05f));
  auto distance = [power](auto& robot) { return std::abs(double(robot->Power) - power); };
  return **std::ranges::min_element(ConfigManager::Instance().GetList<PeakRobotConfig>(), {},
                                    distance);
}

// It fights like the rival whose power comes closest.
Fighter FighterOfRobot(Server& server, const PeakRobotConfig& robot) {
  auto distance = [&](Player* rival) { return std::abs(PowerOf(*rival) - robot.Power); };
  auto rivals = Rivals(server);
  Player& model = **std::ranges::min_element(rivals, {}, distance);
  Fighter fighter = FighterOf(model);
  fighter.roleId.clear();
  auto growth = float(double(robot.Power) / double(PowerOf(model)) - 1);
  for (auto type :
       {BonusTypeEnum::Attack, BonusTypeEnum::Hp, BonusTypeEnum::Defense, BonusTypeEnum::Speed})
    ApplyBonus(fighter.attributes, type, growth);
  return fighter;
}

Player* HolderOf(Server& server, int32_t rank) {
  std::string roleId = PeakHolders(server).Get(rank);
  return roleId.empty() ? nullptr : &FindCharacter(server, roleId);
}

template <class Row>
Ptr<Row> RowOfPlace(Player& player, int32_t rank) {
  auto row = New<Row>();
  if (Player* holder = HolderOf(player.server, rank)) {
    FillFace(*row, *holder);
  } else {
    row->RobotId = RobotAt(player, rank).Id;
  }
  if constexpr (requires { row->Index; }) row->Index = rank;
  return row;
}

// The player's own place and robots' by chance. Until the first defeat of the day, and where no
// robot is left, the nearest player's above it is among them. A new rank, a defeat, a refresh and a
// new day change the offer.
std::set<int32_t> OfferedRanks(Player& player) {
  PeakCareer& career = PeakCareerOf(player);
  int32_t own = PeakRankOf(player), from = own ? own : kPeakPlaces + 1;
  SeededChance chance(
      fmt::format("peak {} {} {} {}", own, Today().number, career.Refreshes, career.Defeats));
  int32_t highest = std::max(1, from * 12 / 13 - 2);
  std::vector<int32_t> robots, players;  // from the nearest
  for (int32_t rank = from - 1; rank >= highest; --rank)
    (PeakHolders(player.server).contains(rank) ? players : robots).push_back(rank);

  std::set<int32_t> ranks;
  if (!players.empty() && (!career.Defeats || robots.empty())) ranks.insert(players[0]);
  size_t above = own == kPeakPlaces || own == 0 ? kOfferedAbove + 1 : kOfferedAbove;
  for (; ranks.size() < above && !robots.empty(); robots.pop_back()) {
    std::swap(robots[size_t(Random::Range(0, int32_t(robots.size())))], robots.back());
    ranks.insert(robots.back());
  }
  if (own) ranks.insert(own);
  for (int32_t rank = from + 1; rank <= kPeakPlaces && ranks.size() < kOfferedPlaces; ++rank)
    ranks.insert(rank);
  return ranks;
}

List<Ptr<TopBattlePeakListData>> OfferedPlaces(Player& player) {
  List<Ptr<TopBattlePeakListData>> rows;
  for (int32_t rank : OfferedRanks(player))
    rows.push_back(RowOfPlace<TopBattlePeakListData>(player, rank));
  return rows;
}

Ptr<TopBattlePeakData> RewardStateOf(Player& player) {
  auto ladder = New<TopBattlePeakData>();
  ladder->HistoryRanking = PeakCareerOf(player).BestRank;
  ladder->RankingRewards = PeakCareerOf(player).RewardsTaken;
  return ladder;
}

Command getPeakLadder("GetPeak", [](Player& player) {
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
  Pay(player, {{Props::Gems, Peak::RefreshGems()}});
  ++career.Refreshes;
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
  AddDueTickets(player);
  Pay(player, {{Props::PeakTicket, count}});
  PeakCareerOf(player).Claims.NoteFight();
}

// The holder of the place gets the winner's, or none.
void TakePeakPlace(Player& winner, int32_t rank) {
  auto& holders = PeakHolders(winner.server);
  int32_t left = PeakRankOf(winner);
  std::string loserId = std::exchange(holders[rank], winner.id);
  if (loserId.empty()) {
    holders.erase(left);
  } else if (left) {
    holders[left] = loserId;
  }
  int32_t& best = PeakCareerOf(winner).BestRank;
  best = best ? std::min(best, rank) : rank;
}

// Both ranks are those after the fight. A robot's entry is still without its row and its rank.
Ptr<TopBattlePeakLogData> LogPeakFight(Player& player, Player* enemy, bool attacked, bool won,
                                       int64_t time) {
  auto entry = New<TopBattlePeakLogData>();
  entry->Challenge = attacked;
  entry->Win = won;
  entry->MyRanking = PeakRankOf(player);
  entry->CreatTime = int32_t(time);
  if (enemy) {
    entry->EnemyRanking = PeakRankOf(*enemy);
    entry->EnemyLevel = enemy->data.GameData->Level;
    entry->EnemyName = enemy->data.Name;
    entry->EnemyRoleType = enemy->data.RoleType;
    entry->EnemyRoleId = enemy->id;
    entry->EnemyServerId = enemy->data.ServerId;
  }
  if (!IsRivalId(player.id)) AddToLog(PeakCareerOf(player).Log, entry);
  return entry;
}

Ptr<PvPBattleData> ChallengeAtPeak(Player& player, int32_t rank, std::string roleId,
                                   std::string /*robotId*/) {
  int32_t before = PeakRankOf(player);
  if (!OfferedRanks(player).contains(rank) || (before && rank >= before) ||
      PeakHolders(player.server).Get(rank) != roleId)
    throw Refusal("The ladder has changed");
  PayPeakTickets(player, 1);
  Player* holder = HolderOf(player.server, rank);
  const PeakRobotConfig& robot = RobotAt(player, rank);
  Fighter opponent = holder ? FighterOf(*holder) : FighterOfRobot(player.server, robot);
  auto duel = FightDuel(player, opponent, RewardsOfWins(1));
  bool won = duel->BattleData->IsWin;
  PeakCareerOf(player).Robots.NoteResult(won);
  if (won)
    TakePeakPlace(player, rank);
  else
    ++PeakCareerOf(player).Defeats;
  duel->SelfRankInit = won ? rank : before;
  duel->TargetRankInit = won ? before : rank;

  auto entry = LogPeakFight(player, holder, true, won, Time::UnixSeconds());
  if (holder) {
    LogPeakFight(*holder, &player, false, !won, Time::UnixSeconds());
  } else {
    entry->RobotId = robot.Id;
    entry->EnemyRanking = won && before ? before : rank;
  }
  return duel;
}
Command challengeAtPeak("PeakChallenge", &ChallengeAtPeak);

Command winQuickly("QuickWin", [](Player& player, int32_t count) {
  if (count < 1 || count > kMostQuickWins) throw Refusal("Invalid count");
  int32_t rank = PeakRankOf(player);
  if (rank == 0 || rank == kPeakPlaces) throw Refusal("Nobody is ranked below you");
  PayPeakTickets(player, count);
  GrantAndShow(player, RewardsOfWins(count));
  return RewardsOfWins(count);
});

// The nearest rival below the player attacks.
void AttackAtPeak(Player& defender, int64_t time) {
  int32_t own = PeakRankOf(defender);
  if (own == 0) return;
  for (int32_t rank = own + 1; rank <= kPeakPlaces; ++rank) {
    Player* attacker = HolderOf(defender.server, rank);
    if (!attacker || !IsRivalId(attacker->id)) continue;
    bool isLost = BeatsInDuel(*attacker, defender);
    if (isLost) TakePeakPlace(*attacker, own);
    LogPeakFight(defender, attacker, false, !isLost, time);
    return;
  }
}

// Tickets, rewards and the store

Command buyPeakTickets("BuyPeakTicket", [](Player& player, int32_t count) {
  PeakCareer& career = PeakCareerOf(player);
  if (count < 1 || count > Peak::TicketPurchasesADay() - career.TicketsBought)
    throw Refusal("No purchases are left today");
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
  AddDueTickets(player);
  RivalAttacks::Run(player, AttacksAtPeakOn, AttackAtPeak);
}
Arrival returnToPeak(EnterPeak);

Unlocked openPeak(Feature::PeakArena, [](Player& player) {
  player.Add(Props::PeakTicket,
             std::max<int64_t>(Peak::TicketCap() - player.Count(Props::PeakTicket), 0));
  EnterPeak(player);
});

NewDay beginPeakDay([](Player& player) {
  PeakCareer& career = PeakCareerOf(player);
  career.Refreshes = career.TicketsBought = career.Defeats = 0;
  int32_t rank = PeakRankOf(player);
  if (career.Claims.TakeDaily())
    MailArenaPrize(player, "Peak Arena: Daily Ranking", "You ended the day in place {0}.", rank,
                   PrizeOfPlace(Peak::kDailyRewards, rank));
  if (career.Claims.TakeWeekly()) {
    MailArenaPrize(player, "Peak Arena: Weekly Ranking", "You ended the week in place {0}.", rank,
                   PrizeOfPlace(Peak::kWeeklyRewards, rank));
  }
});

// The veteran has beaten two robots, and claimed only the lowest reward.
Veteran peakCareer([](Player& player) {
  int64_t time = Time::UnixSeconds() - kSecondsOfDay;
  int32_t before = 205;
  for (int32_t rank : {190, 165}) {
    TakePeakPlace(player, rank);
    auto entry = LogPeakFight(player, nullptr, true, true, ++time);
    entry->RobotId = RobotAt(player, rank).Id;
    entry->EnemyRanking = std::exchange(before, rank);
  }
  PeakCareerOf(player).RewardsTaken[Peak::BestRankRows().back()->Id] = true;
});

}  // namespace
}  // namespace Sandbox
