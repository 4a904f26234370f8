/*
 * Runs an arena in which characters gain and lose points, and the ranking is worked out from those
 * points whenever it is needed. A stored offer of five opponents limits whom a player may
 * challenge, while revenge picks its opponent from the log of defences. Both go through
 * FightForPoints, which takes the ticket, and ExchangePoints, which changes both scores and then
 * pushes the new ranks. Attacks by rivals skip the ticket but use the same exchange. When a day
 * ends, the prizes follow the standing of the day before.
 */
#include "sandbox/handlers/arena/RankedArena.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/arena/Duels.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

// The least points are a floor for losses, so a player in the arena never comes near the 0 that
// marks those outside it.
constexpr int32_t kFirstPoints = 1000, kLeastPoints = 800, kFirstTickets = 5;
constexpr int64_t kRefreshGold = 100;
constexpr size_t kArenaPlacesListed = 50;

// The powers of the opponents on offer, as multiples of the weakest one's.
constexpr double kOfferedPowers[] = {1, 1.12, 1.25, 1.45, 1.8};

struct Defence {
  int32_t Index = 0;
  std::string AttackerId;
  int64_t Time = 0;
  // The points that the defence brought, negative if it cost some.
  int32_t Result = 0;
  bool IsAvenged = false;
  FIELDS(Index, AttackerId, Time, Result, IsAvenged)
};

struct ArenaCareer {
  // Can be negative, down to 200 below the start for a player.
  int32_t PointsWon = 0;    // on top of those that the character began with
  List<std::string> Offer;  // until a victory, a refresh or midnight
  Difficulty Weakest;       // of them
  List<Defence> Log;
  // Counts on when old entries leave the log, so an Index is never given twice. It also decides
  // how strong the next attacker is.
  int32_t Defences = 0;
  RivalAttacks Attacks;
  PrizeClaims Claims;
  FIELDS(PointsWon, Offer, Weakest, Log, Defences, Attacks, Claims)
};

ArenaCareer& CareerOf(Player& player) { return player.Own<ArenaCareer>("Arena"); }
RivalAttacks& AttacksOn(Player& player) { return CareerOf(player).Attacks; }

// Nobody below the arena's level has any. Rivals have more the stronger they are, and gain some
// each day.
int32_t PointsOnDay(Player& player, int32_t openDay) {
  if (!HasLevelFor(player, Feature::Arena)) return 0;
  int32_t won = CareerOf(player).PointsWon;
  if (!IsRivalId(player.id)) return kFirstPoints + won;
  // Relies on the rivals' ids being consecutive numbers.
  int32_t index = std::stoi(player.id) - std::stoi(RivalId(0));
  // On day 10 the rival with index 30 has 900 + 36 * 30 = 1980 points, plus the made-up part and
  // what was won. A day later it is 30 more.
  return 900 + (26 + openDay) * index + int32_t(MadeUpScore(player, "arena", 100)) + won;
}

int32_t PointsOf(Player& player) { return PointsOnDay(player, ServerOpenDay(player.server)); }
// Only rivals differ from today here, since a player's points don't depend on the day.
int32_t PointsOfYesterday(Player& player) {
  return PointsOnDay(player, ServerOpenDay(player.server) - 1);
}

Ptr<PvPRankData> RankDataOf(const Ranking::Place& place) {
  auto row = New<PvPRankData>();
  FillFace(*row, *place.player);
  row->RankIndex = place.index;
  row->RankPoint = int32_t(place.score);
  return row;
}

void UpdateOwnRank(Player& player) {
  if (IsRivalId(player.id)) return;
  auto own = RankDataOf(Ranking(player, PointsOf).own);
  // The records are compared as text, so that the client hears of the rank only when something in
  // it has changed.
  if (Json::Write(own) == Json::Write(player.data.PvPRankData)) return;
  player.data.PvPRankData = own;
  player.Push("PvPRankUpdate", own);
}

void LogDefence(Player& defender, const std::string& attackerId, int64_t time, int32_t result) {
  ArenaCareer& career = CareerOf(defender);
  AddToLog(career.Log, {++career.Defences, attackerId, time, result});
}

// The less a victory was to be expected from the points, the more it brings. The loser gives up
// two thirds of that.
void ExchangePoints(PvPBattleData& duel, Player& attacker, Player& defender, int64_t time) {
  // Both scores are read before either is changed, as the gain depends on their difference before
  // the fight.
  duel.SelfRankInit = PointsOf(attacker);
  duel.TargetRankInit = PointsOf(defender);
  bool won = duel.BattleData->IsWin;
  int32_t winner = won ? duel.SelfRankInit : duel.TargetRankInit;
  int32_t loser = won ? duel.TargetRankInit : duel.SelfRankInit;
  // Between equals this is 0.5, so the winner gains 2 + 14 = 16 and the loser gives up 10. Against
  // someone 600 points higher the winner gains 27, and against someone 600 lower only 5.
  double surprise = 1 / (1 + std::pow(10, (winner - loser) / 600.0));
  int32_t gain = 2 + int32_t(std::lround(28 * surprise));
  // With 805 points, at most 5 can be lost. At 800 or below, a defeat costs nothing.
  int32_t loss = std::min(gain * 2 / 3, std::max(loser - kLeastPoints, 0));
  duel.SelfRankAdd = won ? gain : -loss;
  duel.TargetRankAdd = won ? -loss : gain;

  CareerOf(attacker).PointsWon += duel.SelfRankAdd;
  CareerOf(defender).PointsWon += duel.TargetRankAdd;
  if (!IsRivalId(defender.id)) LogDefence(defender, attacker.id, time, duel.TargetRankAdd);
  // Both scores must have changed by now, because each ranking takes in everyone's points.
  UpdateOwnRank(attacker);
  UpdateOwnRank(defender);
}

bool IsOutsideArena(Player* player) { return PointsOf(*player) == 0; }

// Takes one of the three whose power comes closest out of the candidates.
Player& TakeNearPower(std::vector<Player*>& candidates, double power) {
  // At least three candidates must be left, since the choice falls among the first three. The
  // chosen one is erased, so repeated calls never return the same character twice.
  std::ranges::stable_sort(
      candidates, {}, [power](Player* each) { return std::abs(double(PowerOf(*each)) - power); });
  auto chosen = candidates.begin() + Random::Range(0, 3);
  Player& taken = **chosen;
  candidates.erase(chosen);
  return taken;
}

void RenewOffer(Player& player) {
  auto others = Everybody(player.server);
  std::erase(others, &player);
  // Needs seven others in the arena, so that the fifth and last pick still has three to choose
  // from.
  std::erase_if(others, IsOutsideArena);
  ArenaCareer& career = CareerOf(player);
  auto& offer = career.Offer;
  offer = kEmpty;
  double weakest = double(PowerOf(player)) * career.Weakest.Power;
  for (double multiple : kOfferedPowers)
    offer.push_back(TakeNearPower(others, weakest * multiple).id);
}

List<Ptr<PvPRankData>> OfferedOpponents(Player& player) {
  auto& offer = CareerOf(player).Offer;
  if (offer.empty()) RenewOffer(player);
  List<Ptr<PvPRankData>> rows = kEmpty;
  // Going through the ranking puts the opponents in order of their place, not in the order in
  // which they were drawn.
  for (const Ranking::Place& place : Ranking(player, PointsOf).places)
    if (std::ranges::count(offer, place.player->id) > 0) rows.push_back(RankDataOf(place));
  return rows;
}

Ptr<PvPBattleData> FightForPoints(Player& player, const std::string& opponentId) {
  RequireLevelFor(player, Feature::Arena);
  Player& opponent = FindCharacter(player.server, opponentId);
  // Checked ahead of the payment to give a refusal of its own. Whether the opponent may be fought
  // at all is for the caller to check.
  if (player.Count(Props::ArenaTicket) < 1) throw Refusal("You need an arena ticket");
  Pay(player, {{Props::ArenaTicket, 1}});
  auto duel = FightDuel(player, FighterOf(opponent), {{Props::MagicStone, 2}, {Props::Gold, 2000}});
  ExchangePoints(*duel, player, opponent, Time::UnixSeconds());
  CareerOf(player).Claims.NoteFight();
  CountProgress(player, TaskTypeEnum::PvPTimes);
  return duel;
}

Command getArenaRanking("GetPvPRankList", [](Player& player) {
  UpdateOwnRank(player);
  return Ranking(player, PointsOf)
      .Rows<PvPRankData>(kArenaPlacesListed, [](PvPRankData& row, const Ranking::Place& place) {
        row.RankPoint = int32_t(place.score);
      });
});

Command getArenaOffer("GetPvPBattleList", &OfferedOpponents);

Command refreshArenaOffer("RefreshPvPBattleList", [](Player& player) {
  // Comes before the renewal, so that the old offer stands if the payment throws.
  Pay(player, {{Props::Gold, kRefreshGold}});
  RenewOffer(player);
  return OfferedOpponents(player);
});

Command challengeInArena("GetPvPBattleData", [](Player& player, std::string roleId) {
  // An offer cleared at midnight is empty, so every challenge is refused until the list has been
  // asked for again.
  if (std::ranges::count(CareerOf(player).Offer, roleId) == 0)
    throw Refusal("This opponent is no longer on offer");
  auto duel = FightForPoints(player, roleId);
  bool won = duel->BattleData->IsWin;
  // Noted before the renewal, so that the new offer already follows this result. After a defeat
  // the offer stays, and the lower difficulty shows only in the next one.
  CareerOf(player).Weakest.NoteResult(won);
  if (won) RenewOffer(player);
  return duel;
});

Command getArenaLog("GetPvPRankLog", [](Player& player) {
  std::vector<PvPRankLog> rows;
  for (const Defence& defence : CareerOf(player).Log) {
    // The face and the power are the attacker's present ones. Only the entry's own fields date
    // from the attack.
    Player& attacker = FindCharacter(player.server, defence.AttackerId);
    PvPRankLog& row = rows.emplace_back();
    FillFace(row, attacker);
    row.BattleValue = std::to_string(PowerOf(attacker));
    row.AttackerRoleId = attacker.id;
    row.Index = defence.Index;
    row.Revenge = defence.IsAvenged;
    row.Time = defence.Time;
    row.Result = defence.Result;
  }
  return rows;
});

// Each one costs a ticket, also after a victory.
Command avenge("GetRevengeBattleData", [](Player& player, int32_t index) {
  auto& log = CareerOf(player).Log.Edit();
  auto defence = std::ranges::find(log, index, &Defence::Index);
  // Only a defence that cost points can be avenged.
  if (defence == log.end() || defence->Result >= 0) throw Refusal("There is nothing to avenge");
  // The iterator stays valid during the fight, because ExchangePoints logs for the defender and
  // leaves the log of the attacking player alone.
  auto duel = FightForPoints(player, defence->AttackerId);
  // A later defeat doesn't undo a revenge that has succeeded.
  defence->IsAvenged |= duel->BattleData->IsWin;
  return duel;
});

// A stronger and a weaker rival take turns.
void AttackInArena(Player& defender, int64_t time) {
  // Each attack on a player raises the count by one, which makes the multiple alternate, starting
  // with 1.5.
  double multiple = CareerOf(defender).Defences % 2 == 0 ? 1.5 : 0.7;
  auto rivals = Rivals(defender.server);
  std::erase_if(rivals, IsOutsideArena);
  Player& attacker = TakeNearPower(rivals, double(PowerOf(defender)) * multiple);
  // The time is the one at which the attack was due, which may be hours ago.
  ExchangePoints(*FightDuel(attacker, FighterOf(defender)), attacker, defender, time);
}

void EnterArena(Player& player) {
  if (!HasLevelFor(player, Feature::Arena)) return;
  // The missed attacks come first, so that the rank sent next includes them.
  RivalAttacks::Run(player, AttacksOn, AttackInArena);
  UpdateOwnRank(player);
}
Arrival returnToArena(EnterArena);

Unlocked openArena(Feature::Arena, [](Player& player) {
  player.Add(Props::ArenaTicket, kFirstTickets);
  EnterArena(player);
});

// Returns null for a place without a prize.
template <class Table>
Ptr<Table> ArenaPrizeOf(int32_t place) {
  for (auto& row : ConfigManager::Instance().GetList<Table>())
    if (place >= row->Rank[0] && place <= row->Rank[row->Rank.size() - 1]) return row;
  return nullptr;
}

// The first three also win a title.
void PayArenaWeek(Player& player, int32_t place) {
  auto prize = ArenaPrizeOf<PvPWeeklyRewardConfig>(place);
  if (!prize) return;
  std::string news = Sentence("You ended the week in place {0}.", place);
  // A row without a known title leaves the message as it is and still pays its items.
  if (auto title = Lookup<AppearanceConfig>(prize->Title)) {
    GrantLook(player, title->Id);
    news = Join(Join(Join(news, " You also win a title: "), title->Name[0]),
                ". Put it on in Appearance, under Title, Medals.");
  }
  MailPrize(player, {.title = "Arena: the week's rewards",
                     .content = news,
                     .items = ItemsOf(prize->Props, prize->PropsCount)});
}

NewDay endArenaDay([](Player& player) {
  ArenaCareer& career = CareerOf(player);
  career.Offer = kEmpty;
  // Both are taken before the test, so that a daily claim can't keep the weekly one from being
  // looked at.
  bool isDailyDue = career.Claims.TakeDaily(), isWeeklyDue = career.Claims.TakeWeekly();
  if (!isDailyDue && !isWeeklyDue) return;
  // The new day has already raised the rivals' points, which could push the player below the place
  // held at midnight.
  int32_t place = PlaceBy(player, PointsOfYesterday);
  auto daily = ArenaPrizeOf<PvPDailyRewardConfig>(place);
  if (isDailyDue && daily)
    MailArenaPrize(player, "Arena: the day's rewards", "You ended the day in place {0}.", place,
                   ItemsOf(daily->Props, daily->PropsCount));
  if (isWeeklyDue) PayArenaWeek(player, place);
});

Veteran arenaCareer([](Player& player) {
  constexpr int64_t kHour = 3600;
  // Together with the first 1,000 this makes 3,964 points. The results below are only logged and
  // not added.
  CareerOf(player).PointsWon = 2'964;
  int64_t now = Time::UnixSeconds();
  // The oldest comes first, because each entry goes to the front of the log. The two negative ones
  // can be avenged, and after six defences the next attacker is a stronger one.
  LogDefence(player, RivalId(27), now - 60 * kHour, -15);
  LogDefence(player, RivalId(35), now - 30 * kHour, 8);
  LogDefence(player, RivalId(46), now - 15 * kHour, -9);
  LogDefence(player, RivalId(33), now - 10 * kHour, 16);
  LogDefence(player, RivalId(40), now - 6 * kHour, 19);
  LogDefence(player, RivalId(38), now - 2 * kHour, 17);
});

}  // namespace

void DropArenaTicket(Player& player) {
  // Nothing drops for a player who already holds the maximum, however the tickets were come by.
  if (!HasLevelFor(player, Feature::Arena) ||
      player.Count(Props::ArenaTicket) >= player.data.PvPTicketMaxCount)
    return;
  DropOnBattlefield(player, {Props::ArenaTicket, 1});
}

}  // namespace Sandbox
