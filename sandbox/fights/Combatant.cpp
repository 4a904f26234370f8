/*
 * Computes one side's share of a fight, adding every step to the actions as a record. `foe` must
 * be set before the first round; each round then runs `SufferPoison`, `BeginRound`, `TakeTurn` and
 * `EndRound`. Blows come back through `AfterOwnBlow`, which triggers skills on both sides, and a
 * skill's damage passes through `AfterHarm`, which can trigger more, so the calls may nest.
 * Bonuses and states work by way of `RefreshAttributes`.
 */
#include "sandbox/fights/Combatant.h"

#include <algorithm>

#include "records/fights/Blows.h"

namespace Sandbox {
namespace {

constexpr int32_t kFullEnergy = 10000, kEnergyPerTurn = 3400;
constexpr float kLowestBonus = -0.9f;
constexpr float kTalentEffectSeconds = 1;

// Without a limit of its own, a skill that answers low health or death works once in a fight, and
// others as often as they are triggered.
int32_t LimitOf(const FightSkillConfig& row) {
  if (row.Limit > 0) return row.Limit;
  bool isRescue = row.Trigger == SkillTrigger::LowHealth || row.Trigger == SkillTrigger::Death;
  return isRescue ? 1 : INT32_MAX;
}

}  // namespace

Combatant::Combatant(Fighter& fighter, int32_t sideId) : fighter(&fighter) {
  body.id = sideId;
  body.isBattleForDamage = fighter.onlyCountsDamage;
  body.attributeData = New<BattleAttributeData>();
  // A fighter enters with at least 1 health, even if its wounds equal its maximum.
  body.hp = std::max<int64_t>(1, fighter.Health());
  RefreshAttributes();
  for (const Skill& skill : fighter.skills) skills.push_back({skill});
}

Ptr<EntityStatus> Combatant::Status() const {
  return New<EntityStatus>(body.id, body.hp, body.isStun, bool(poison), bool(burn), bool(frost));
}

// The record names the poisoner as the one who acts.
void Combatant::SufferPoison(BattleActions& actions) {
  if (!poison || !foe->IsAlive()) return;
  BattleDetail& tick = foe->AddAction(actions);
  tick.IsPoison = true;
  tick.Damage = poison.damage;
  Blows::DealDamage(tick, foe->body, body);
  AfterHarm(actions, tick);
}

void Combatant::BeginRound(BattleActions& actions) {
  // Happens once per `Combatant`, so a hero who goes on to the next monster of a chain does not
  // repeat it.
  if (!hasBegun) Trigger(actions, SkillTrigger::FightStart);
  hasBegun = true;
  Trigger(actions, SkillTrigger::RoundStart);
}

void Combatant::TakeTurn(BattleActions& actions) {
  if (!IsAlive() || !foe->IsAlive()) return;
  if (body.isStun) {
    BattleDetail& line = AddAction(actions);
    line.IsLog = true;
    line.Log = "Side " + std::to_string(body.id) + " is stunned and loses its turn";
    return;
  }
  // Equality is enough because gains are capped: 3400, 6800, then 3200 more to reach 10000. The
  // skill therefore fires on the fourth turn that is not lost. A stunned turn returns above and
  // gains nothing.
  if (energy == kFullEnergy) {
    ChangeEnergy(actions, -kFullEnergy);
    Trigger(actions, SkillTrigger::FullEnergy);
  }

  Blows blows;
  blows.logsDamage = false;
  blows.afterBlow = [this](BattleActions& turn, BattleDetail& blow) {
    (blow.SelfId == body.id ? this : foe)->AfterOwnBlow(turn, blow);
  };
  for (auto& action : blows.buildBattleDetails(body, foe->body)) actions.push_back(action);

  if (fighter->HasEnergy() && IsAlive() && foe->IsAlive())
    ChangeEnergy(actions, std::min(kEnergyPerTurn, kFullEnergy - energy));
}

void Combatant::EndRound() {
  for (Affliction* each : {&poison, &burn, &frost})
    if (*each) --each->roundsLeft;
  // Gives back what an expired frost or burn had set to zero.
  RefreshAttributes();
}

void Combatant::AfterOwnBlow(BattleActions& actions, BattleDetail& blow) {
  if (blow.IsMiss) return foe->Trigger(actions, SkillTrigger::Dodge);
  // A burning striker's loss is recorded as negative recovery: a burn of 50 at 30 health takes 29
  // and records -29.
  if (burn && !fighter->isBoss) blow.HealthRecovery = -HurtSelf(burn.damage);
  // Comes before the triggers, so that a rescued foe counts as alive in them. If it stays dead,
  // they do nothing.
  foe->AfterHarm(actions, blow);
  Trigger(actions, SkillTrigger::Hit);
  if (blow.IsCrit) Trigger(actions, SkillTrigger::Crit);
  if (blow.IsCombo) Trigger(actions, SkillTrigger::Combo);
  if (blow.IsCounter) Trigger(actions, SkillTrigger::Counter);
  if (blow.IsStun) Trigger(actions, SkillTrigger::Stun);
  foe->Trigger(actions, SkillTrigger::Struck);
}

void Combatant::AfterHarm(BattleActions& actions, BattleDetail& harm) {
  if (harm.IsDeath) {
    // `UseSkill` adds at least one action, so a longer list afterwards means that a rescue took
    // place.
    size_t before = actions.size();
    Trigger(actions, SkillTrigger::Death);
    // A rescue undoes this death, even if what follows from it kills the fighter again.
    if (actions.size() > before) harm.IsDeath = false;
  } else if (body.hp < fighter->attributes.hp / 2) {
    Trigger(actions, SkillTrigger::LowHealth);
  }
}

void Combatant::ChangeEnergy(BattleActions& actions, int32_t change) {
  energy += change;
  AddAction(actions).Energy = change;
}

void Combatant::Trigger(BattleActions& actions, SkillTrigger trigger) {
  for (SkillInUse& each : skills) {
    const Skill& skill = each.skill;
    if (skill.row->Trigger != trigger || each.uses >= LimitOf(*skill.row)) continue;
    // A dead fighter can use only a talent that heals without dealing damage first, since only
    // that brings it back. Others need their owner alive.
    bool canAct = trigger == SkillTrigger::Death
                      ? !IsAlive() && skill.row->TalentId && SkillHealing(skill, 0) > 0
                      : IsAlive();
    if (!canAct || !foe->IsAlive()) continue;
    // Counts only the occasions on which the skill could act. With `every` at 3 it gets its chance
    // on the 3rd, 6th and 9th, and a failed roll still uses up the occasion.
    if (++each.triggers % std::max(skill.every, 1) != 0) continue;
    float chance = skill.Amount(skill.row->Chance) * skill.chanceFactor;
    if (!Blows::Roll(chance)) continue;
    // Counted before the use, because the use may set off the same trigger again and the limit
    // must hold there too. The count is also shown as a talent's stacks.
    ++each.uses;
    UseSkill(actions, each);
  }
}

// A use is one action where playback can show it as one. It shows a talent's or a rune's action as
// either damage or healing, and a gifted talent's damage on only one side.
void Combatant::UseSkill(BattleActions& actions, const SkillInUse& used) {
  const Skill& skill = used.skill;
  const FightSkillConfig& row = *skill.row;
  // The bonuses come first, so this use's own damage and healing already profit from them.
  AddBonus(row.Attribute, skill.Amount(row.Boost));
  foe->AddBonus(row.Attribute, -skill.Amount(row.Weaken));
  int64_t damage = SkillDamage(skill, row.Damage), healing = SkillHealing(skill, damage);
  BattleDetail* action = &AddSkillAction(actions, used);

  if (row.GiftedId && !row.Recoil.empty()) {
    action->TargetId = body.id;
    action->Damage = HurtSelf(WholePart(skill.Amount(row.Recoil) * double(fighter->attributes.hp)));
    // The first action now targets the fighter itself, so harm to the foe needs another. Without
    // damage there is none, and the check below then skips `Afflict`.
    if (damage > 0) action = &AddSkillAction(actions, used);
  }
  if (healing > 0) {
    // Records the full healing, even where the maximum cuts short what is gained.
    action->HealthRecovery = healing;
    body.hp = std::min(body.hp + healing, fighter->attributes.hp);
    if (damage > 0 && (row.TalentId || row.RuneId)) action = &AddSkillAction(actions, used);
  }
  if (action->TargetId != body.id) Afflict(*action, skill);
  if (damage > 0) {
    action->Damage = damage;
    Blows::DealDamage(*action, body, foe->body);
    foe->AfterHarm(actions, *action);
  }
}

BattleDetail& Combatant::AddAction(BattleActions& actions) const {
  return Blows::AddAction(actions, body, foe->body);
}

BattleDetail& Combatant::AddSkillAction(BattleActions& actions, const SkillInUse& used) const {
  const FightSkillConfig& row = *used.skill.row;
  BattleDetail& action = AddAction(actions);
  if (row.TalentId) {
    bool stacks = !row.Boost.empty() || !row.Weaken.empty();
    action.Talent = New<BattleTalentData>(row.TalentId, stacks, stacks ? used.uses : 0, row.Effect,
                                          kTalentEffectSeconds);
  }
  action.GenieId = row.DragonId;
  action.IsCoopDragon = used.skill.isCoopDragon;
  action.SymbolId = row.RuneId;
  action.EnergyAttack = row.RuneId && row.Trigger == SkillTrigger::FullEnergy;
  action.GiftedId = row.GiftedId;
  return action;
}

void Combatant::Afflict(BattleDetail& action, const Skill& skill) {
  const FightSkillConfig& row = *skill.row;
  // One more than the row says, because `EndRound` takes one off in this same round. With `Rounds`
  // at 2, poison is set to 3 and still harms at the start of the next two rounds.
  int32_t rounds = row.Rounds + 1;
  // A foe that is already stunned is not rolled for again.
  action.IsStun = !foe->body.isStun && Blows::Roll(skill.Amount(row.Stun));
  action.IsFrozen = Blows::Roll(skill.Amount(row.Freeze));
  action.IsPoison = !row.Poison.empty();
  action.IsBurn = !row.Burn.empty();
  if (action.IsStun) foe->body.isStun = true;
  if (action.IsFrozen) foe->frost = {rounds};
  // A new poison replaces the old one, even a stronger one. Its damage is fixed now, from the
  // attack of this moment.
  if (action.IsPoison) foe->poison = {rounds, SkillDamage(skill, row.Poison)};
  if (action.IsBurn) foe->burn = {rounds, SkillDamage(skill, row.Burn)};
  foe->RefreshAttributes();
}

int64_t Combatant::SkillDamage(const Skill& skill, const std::string& amount) const {
  if (amount.empty()) return 0;
  const BattleAttributeData &own = *body.attributeData, &other = *foe->body.attributeData;
  float factor = 1 + own.FinalIncreaseDamage - other.FinalReduceDamage;
  if (skill.row->DragonId) factor += own.IncreaseSprite - other.ReduceSprite;
  // Attack 1000, an amount of 0.5, an increase of 0.5 and a reduction of 0.25 give 1000 * 0.5 *
  // 1.25 = 625. However strong the reduction, at least 1 remains.
  return std::max<int64_t>(1, WholePart(double(body.attack) * skill.Amount(amount) * factor));
}

int64_t Combatant::SkillHealing(const Skill& skill, int64_t damageDealt) const {
  if (body.isBattleForDamage) return 0;
  double healing = double(fighter->attributes.hp) * skill.Amount(skill.row->Heal) +
                   double(damageDealt) * skill.Amount(skill.row->Drain);
  float factor = 1 + body.attributeData->IncreaseHeal - foe->fighter->reduceHeal;
  // With 2000 maximum health, `Heal` at 0.25 and `Drain` at 0.5 of 400 damage make 700; a
  // `reduceHeal` of 0.5 halves that to 350. Zero tells callers that the skill does not heal.
  return healing > 0 && factor > 0 ? std::max<int64_t>(1, WholePart(healing * factor)) : 0;
}

int64_t Combatant::HurtSelf(int64_t damage) {
  int64_t lost = body.isBattleForDamage ? 0 : std::min(damage, body.hp - 1);
  body.hp -= lost;
  return lost;
}

void Combatant::AddBonus(BonusTypeEnum type, float value) {
  if (value == 0) return;
  // The sum is what is limited: -0.5 twice leaves -0.9, and a later +0.3 makes it -0.6.
  bonuses[type] = std::max(kLowestBonus, bonuses[type] + value);
  RefreshAttributes();
}

void Combatant::RefreshAttributes() {
  BattleAttributeData& now = *body.attributeData;
  // Starts again from the fighter's own attributes, so that bonuses do not compound and ended
  // states leave no trace. Frost and burn come after the bonuses in order to override them.
  now = fighter->attributes;
  for (auto [type, value] : bonuses) ApplyBonus(now, type, value);
  now.hp = fighter->attributes.hp;  // the record has one maximum for the whole fight
  if (frost) now.miss = now.counter = now.combo = 0;
  if (burn || body.isBattleForDamage) now.suckBlood = 0;
  // Carries the current health across `Init`.
  int64_t health = body.hp;
  body.Init();
  body.hp = health;
}

}  // namespace Sandbox
