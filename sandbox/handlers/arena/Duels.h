#pragma once

#include <functional>

#include "records/modes/Arena.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/world/Items.h"

// What the ranked arena and the peak arena share.
namespace Sandbox {

// The reply to a challenge, still without points. A winner is granted the rewards.
Ptr<PvPBattleData> FightDuel(Player& challenger, Fighter opponent, const Items& rewards = {});
bool BeatsInDuel(Player& attacker, Player& defender);

// How strong the opponents are that an arena chooses for a player. It follows the results, so that
// about one fight in five is lost.
struct Difficulty {
  double Power = 0.65;  // as a part of the player's
  FIELDS(Power)

  void NoteResult(bool won);
};

// Lets rivals attack a player every few hours. Of a long absence, only the last attacks happen.
struct RivalAttacks {
  int64_t Next = 0;  // Unix seconds; 0 until they begin
  FIELDS(Next)

  // Makes the attacks that are due, with their times, and sets a timer for the next one. `find`
  // returns the defender's record of them.
  static void Run(Player& defender, RivalAttacks& (*find)(Player& defender),
                  void (*attack)(Player& defender, int64_t time));
};

// A ranking pays those who have fought during the day or the week.
struct PrizeClaims {
  int64_t Day = 0, Week = 0;  // of the last fight; 0 once they are paid
  int64_t PaidDay = 0, PaidWeek = 0;
  FIELDS(Day, Week, PaidDay, PaidWeek)

  void NoteFight();
  // Each returns true once, after the day or the week of a fight has ended.
  bool TakeDaily();
  bool TakeWeekly();
};

// Sends nothing for a place without a prize. `period` is "day" or "week".
void MailArenaPrize(Player& player, const std::string& title, const char* result, int32_t place,
                    const Items& prize);

// Puts an entry at the front of a log, which keeps the last twenty.
template <class Entry>
void AddToLog(List<Entry>& log, Entry entry) {
  constexpr size_t kLongestLog = 20;
  auto& entries = log.Edit();
  entries.insert(entries.begin(), std::move(entry));
  if (entries.size() > kLongestLog) entries.pop_back();
}

}  // namespace Sandbox
