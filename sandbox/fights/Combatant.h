#pragma once

#include <map>
#include <vector>

#include "records/fights/Handlers.h"
#include "sandbox/fights/Fighter.h"

namespace Sandbox {

// A fighter while a fight is computed: its health, its states, and how often it has used each
// skill.
class Combatant {
 public:
  BattleEntity body;
  Combatant* foe = nullptr;

  Combatant(Fighter& fighter, int32_t sideId);

  bool IsAlive() const { return body.hp > 0; }
  Ptr<EntityStatus> Status() const;
  // Writes the remaining health back to the fighter.
  void StoreWounds() { fighter->wounds = fighter->attributes.hp - body.hp; }

  // Each of these adds what it does to the actions.
  void SufferPoison(BattleActions& actions);
  void BeginRound(BattleActions& actions);
  void TakeTurn(BattleActions& actions);
  // Poison, burn and frost wear off.
  void EndRound();

 private:
  struct SkillInUse {
    Skill skill;
    int32_t triggers = 0, uses = 0;
  };
  struct Affliction {
    int32_t roundsLeft = 0;  // with the current one
    int64_t damage = 0;
    explicit operator bool() const { return roundsLeft > 0; }
  };

  void AfterOwnBlow(BattleActions& actions, BattleDetail& blow);
  void AfterHarm(BattleActions& actions, BattleDetail& harm);
  void ChangeEnergy(BattleActions& actions, int32_t change);

  void Trigger(BattleActions& actions, SkillTrigger trigger);
  void UseSkill(BattleActions& actions, const SkillInUse& used);
  BattleDetail& AddAction(BattleActions& actions) const;
  BattleDetail& AddSkillAction(BattleActions& actions, const SkillInUse& used) const;
  void Afflict(BattleDetail& action, const Skill& skill);
  int64_t SkillDamage(const Skill& skill, const std::string& amount) const;
  int64_t SkillHealing(const Skill& skill, int64_t damageDealt) const;
  // Returns how much was lost: never the last point.
  int64_t HurtSelf(int64_t damage);
  void AddBonus(BonusTypeEnum type, float value);
  void RefreshAttributes();

  Fighter* fighter;
  std::vector<SkillInUse> skills;
  std::map<BonusTypeEnum, float> bonuses;
  Affliction poison, burn, frost;
  int32_t energy = 0;
  bool hasBegun = false;
};

}  // namespace Sandbox
