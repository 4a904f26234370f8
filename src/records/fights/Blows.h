#pragma once

#include <functional>

#include "records/fights/Handlers.h"

// The rules for plain blows, which the client's simulator and the local server share.
class Blows {
 public:
  // Runs after each blow, dodged or not, before the turn goes on. It may add actions.
  std::function<void(BattleActions& actions, BattleDetail& blow)> afterBlow;
  bool logsDamage = true;  // each blow's formula, to the debug log

  // One fighter's turn: a strike, then the opponent's counters and the fighter's combos.
  BattleActions buildBattleDetails(BattleEntity& attacker, BattleEntity& attacked) const;
  void buildCounter(BattleActions& actions, BattleEntity& attacker, BattleEntity& attacked) const;
  void buildCombo(BattleActions& actions, BattleEntity& attacker, BattleEntity& attacked) const;

  void setDamage(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked) const;
  static bool setStun(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked);
  static void setSuckBlood(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked);
  // Takes the action's damage from the attacked, and marks the action when it kills.
  static void DealDamage(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked);

  static BattleDetail& AddAction(BattleActions& actions, const BattleEntity& attacker,
                                 const BattleEntity& attacked);
  static bool Roll(float chance);
  static bool LeftActsFirst(const BattleEntity& left, const BattleEntity& right);
  static Ptr<EntityStatus> StatusOf(const BattleEntity& fighter);
  // Adds the actions to the round as one group, unless there are none.
  static void AddGroup(BattleRound& round, const BattleActions& actions);
  // At the end of a round, frees the fighters who began it stunned.
  static void LiftStuns(const BattleRound& round, BattleEntity& left, BattleEntity& right);

 private:
  void Strike(BattleActions& actions, BattleDetail& blow, BattleEntity& attacker,
              BattleEntity& attacked, bool canDodge) const;
};
