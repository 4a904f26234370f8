/*
 * Resolves a fight between two characters and keeps the records that both arenas build on.
 * FightDuel pays a winner but leaves ranks and points to its callers. Of the records, Difficulty
 * follows the results, RivalAttacks catches up on due attacks and then waits on a timer, and
 * PrizeClaims remembers the last fight until its day or week is paid.
 */
#include "sandbox/handlers/arena/Duels.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// After a wrong date, fights may go on in a period that has been paid.
bool TakeClaim(int64_t& period, int64_t& paid, int64_t current) {
  // A fight on day 5, asked about on day 6, clears the period, sets `paid` to 5 and returns true.
  // If the clock goes back and day 5 is fought again, `paid` still holds 5 and the answer is
  // false.
  if (period == 0 || period == current) return false;
  int64_t ended = std::exchange(period, 0);
  return std::exchange(paid, ended) != ended;
}

Command friendlyDuel("GetPvPBattleDataFree", [](Player& player, std::string roleId) {
  if (roleId == player.id) throw Refusal("You can't fight yourself");
  return FightDuel(player, FighterOf(FindCharacter(player.server, roleId)));
});

}  // namespace

Ptr<PvPBattleData> FightDuel(Player& challenger, Fighter opponent, const Items& rewards) {
  Fighter hero = FighterOf(challenger);
  // Both sides are fitted to the challenger's level, whatever the opponent's own is.
  for (Fighter* each : {&hero, &opponent}) FitForDuel(*each, challenger.data.GameData->Level);
  auto duel = New<PvPBattleData>();
  duel->BattleData = ResolveFight(hero, opponent);
  if (!duel->BattleData->IsWin) return duel;
  ListRewards(*duel->BattleData, rewards);
  Grant(challenger, rewards);
  return duel;
}

bool BeatsInDuel(Player& attacker, Player& defender) {
  return FightDuel(attacker, FighterOf(defender))->BattleData->IsWin;
}

void Difficulty::NoteResult(bool won) {
  // Four wins make up for one defeat. From 0.65, a win leads to 0.67 and a defeat to 0.57.
  constexpr double kHarder = 0.02, kEasier = 0.08;
  Power = std::clamp(Power + (won ? kHarder : -kEasier), 0.4, 1.);
}

void RivalAttacks::Run(Player& defender, RivalAttacks& (*find)(Player&),
                       void (*attack)(Player&, int64_t)) {
  constexpr int64_t kPause = 5 * 3600, kMostAtOnce = 3;
  int64_t now = Time::UnixSeconds(), &next = find(defender).Next;
  if (next == 0) next = now + kPause;
  // After a day away this gives now minus ten hours, so the loop attacks for -10, -5 and 0 hours.
  // The upper bound matters when the clock has been set back.
  next = std::clamp(next, now - (kMostAtOnce - 1) * kPause, now + kPause);
  for (; next <= now; next += kPause) attack(defender, next);
  // Each login sets a timer, of which only the first to run finds its deadline still standing.
  defender.server.After(double(next - now), [&defender, find, attack, deadline = next] {
    if (find(defender).Next == deadline) Run(defender, find, attack);
  });
}

void PrizeClaims::NoteFight() {
  // This overwrites an older day that is still unpaid, so claims have to be taken before the new
  // day's first fight.
  Day = Today().number;
  Week = ThisWeek().number;
}

bool PrizeClaims::TakeDaily() { return TakeClaim(Day, PaidDay, Today().number); }
bool PrizeClaims::TakeWeekly() { return TakeClaim(Week, PaidWeek, ThisWeek().number); }

void MailArenaPrize(Player& player, const std::string& title, const char* result, int32_t place,
                    const Items& prize) {
  MailPrize(player, {.title = title, .content = Sentence(result, place), .items = prize});
}

}  // namespace Sandbox
