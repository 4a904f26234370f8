#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "engine/scene/Routine.h"

class BattleTarget;
class BattleUI;
class Node;
class Text;
struct BattleDetail;
struct BattleRound;
struct RoundDetail;
struct SymbolConfig;

// Turns the rounds of a record into animation. It lives inside the stage's fight routine, so all of
// it ends with that routine.
class RoundPlayback {
 public:
  explicit RoundPlayback(BattleUI& stage) : stage(stage) {}
  RoundPlayback(const RoundPlayback&) = delete;
  ~RoundPlayback() { runeEffect.Stop(); }

  // Plays the stage's current round, or the next one that has actions.
  Routine roundStart();

 private:
  using Action = Ptr<BattleDetail>;

  Ptr<BattleRound> TakeRound();
  void SetUpRound(const BattleRound& round);
  Routine PlayGroup(Ptr<RoundDetail> group, int32_t roundNumber);
  Routine PlayAction(Action action, int32_t roundNumber);

  Routine PlayTalent(Action action, BattleTarget* self, BattleTarget* other);
  Routine PlayDragon(Action action, BattleTarget* self, BattleTarget* other);
  Routine playSymbol(Action action, BattleTarget* self, BattleTarget* other);
  Routine PlayEnergyAttack(Action action, Ptr<SymbolConfig> rune, BattleTarget* self,
                           BattleTarget* other);
  Routine playSymbolEffect(Action action, BattleTarget* self, BattleTarget* other);
  Routine playGifted(Action action, BattleTarget* self, BattleTarget* other);
  Routine PlayBlow(Action action, BattleTarget* self, BattleTarget* other);
  Routine Strike(Action action, BattleTarget* self, BattleTarget* other);
  void missileAttack(BattleTarget& attacker, BattleTarget& target, bool isMiss);

  Routine playDamage(Action action, BattleTarget* target);
  void playHeal(const Action& action, BattleTarget* side);

  void critDamageShow(Text& text, int64_t number);
  void normalDamageShow(Text& text, int64_t number);
  void healthRecoveryShow(Text& text, int64_t number);
  void battleTextShow(Text& text, const std::string& content);
  void PopLabel(Node* label);
  void PopSkillName(BattleTarget& fighter, const std::string& key);

  // Both are divided by the stage's current speed.
  float Scaled(float seconds) const;
  Wait Pause(float seconds) const { return Seconds(Scaled(seconds)); }

  BattleUI& stage;
  bool pausesAfterGroup = false;
  RoutineHandle runeEffect;  // runs beside the rest of an energy attack
};
