/*
 * Plays out one fighter's turn as a list of actions, changing both fighters' hp, stuns and damage
 * totals on the way. After the opening strike, the opponent's counters alternate with the
 * fighter's combos until a roll fails, someone can't strike or the combo limit is reached. Every
 * blow passes through Strike, which settles the dodge, the damage and the stun in that order,
 * while talent hooks and afterBlow may add actions in between. The remaining helpers serve whole
 * rounds: who begins, what status is recorded, how actions are grouped and when stuns end.
 */
#include "records/fights/Blows.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "foundation/utils/Trace.h"
#include "records/fights/Attributes.h"

namespace {

// A combo chance of 100 % would otherwise never end the turn.
constexpr int kMaxCombos = 10;

using TalentHook = TalentBattleEffectBaseHandler;

// Only the attacker's talents are called, so for a counter these are the talents of the fighter
// who strikes back.
void RunHooks(void (TalentHook::*hook)(BattleActions&, BattleEntity&, BattleEntity&),
              BattleActions& actions, BattleEntity& attacker, BattleEntity& attacked) {
  for (auto& handler : attacker.talentHandlers) (*handler.*hook)(actions, attacker, attacked);
}

// A stun stops a fighter from striking but not from being struck.
bool CanStrike(const BattleEntity& attacker, const BattleEntity& attacked) {
  return attacker.hp > 0 && attacked.hp > 0 && !attacker.isStun;
}

void LogDamage(const BattleDetail& blow, const BattleEntity& attacker,
               const BattleEntity& attacked) {
  if (!Utils::ShowDebug) return;
  const BattleAttributeData &own = *attacker.attributeData, &other = *attacked.attributeData;
  // The result printed is the final damage, already truncated and at least 1, so it can differ
  // from the formula beside it.
  if (blow.IsCrit) {
    Utils::Log(Format(
        "Cirt Damage : (attacker.attack{0} - attacked.defense{1}) * (1 + "
        "attacker.FinalIncreaseDemage{2} - attacked.FinalReduceDemage{3}) + (attacker.attack{4} - "
        "attacked.defense{5}) * 1 * (1 + attacker.IncreaseCritDemage{6} - "
        "attacked.ReduceCritDemage{7}) = {8}",
        attacker.attack, attacked.defense, own.FinalIncreaseDamage, other.FinalReduceDamage,
        attacker.attack, attacked.defense, own.IncreaseCritDamage, other.ReduceCritDamage,
        blow.Damage));
  } else {
    Utils::Log(
        Format("Damage : (attacker.attack{0} - attacked.defense{1}) * (1 + "
               "attacker.FinalIncreaseDemage{2} - attacked.FinalReduceDemage{3}) = {4}",
               attacker.attack, attacked.defense, own.FinalIncreaseDamage, other.FinalReduceDamage,
               blow.Damage));
  }
}

}  // namespace

BattleActions Blows::buildBattleDetails(BattleEntity& attacker, BattleEntity& attacked) const {
  BattleActions actions = kEmpty;
  if (!CanStrike(attacker, attacked)) return actions;
  // The reference stays good while hooks append to the list, because the list holds pointers to
  // the details and not the details themselves.
  BattleDetail& blow = AddAction(actions, attacker, attacked);
  // Runs before the damage is worked out, so a hook that changes attack or defense affects this
  // very blow. Counters and combos run OnAttack after their strike instead.
  RunHooks(&TalentHook::OnAttack, actions, attacker, attacked);
  // The stun is read after the hooks have run; a stunned target can't dodge the opening strike.
  Strike(actions, blow, attacker, attacked, !attacked.isStun);
  if (afterBlow) afterBlow(actions, blow);

  // The counter comes first in each pass and the limit is tested after it, so even the tenth combo
  // can be countered: at most 10 combos and 11 counters in a turn.
  for (int combos = 0;; ++combos) {
    if (CanStrike(attacked, attacker) && Roll(attacked.counterValue(attacker)))
      buildCounter(actions, attacked, attacker);
    // Checked again because the counter may have killed or stunned the fighter whose turn it is.
    if (!CanStrike(attacker, attacked) || combos == kMaxCombos) return actions;
    if (!Roll(attacker.comboValue(attacked))) return actions;
    buildCombo(actions, attacker, attacked);
  }
}

// The roles are swapped here: the attacker is the opponent of the fighter whose turn it is.
void Blows::buildCounter(BattleActions& actions, BattleEntity& attacker,
                         BattleEntity& attacked) const {
  BattleDetail& blow = AddAction(actions, attacker, attacked);
  blow.IsCounter = true;
  Strike(actions, blow, attacker, attacked, true);
  RunHooks(&TalentHook::OnAttack, actions, attacker, attacked);
  if (afterBlow) afterBlow(actions, blow);
}

void Blows::buildCombo(BattleActions& actions, BattleEntity& attacker,
                       BattleEntity& attacked) const {
  BattleDetail& blow = AddAction(actions, attacker, attacked);
  blow.IsCombo = true;
  Strike(actions, blow, attacker, attacked, true);
  // The combo hooks run before the general ones, and both see the fighters as the strike left
  // them.
  RunHooks(&TalentHook::OnComboHit, actions, attacker, attacked);
  RunHooks(&TalentHook::OnAttack, actions, attacker, attacked);
  if (afterBlow) afterBlow(actions, blow);
}

void Blows::Strike(BattleActions& actions, BattleDetail& blow, BattleEntity& attacker,
                   BattleEntity& attacked, bool canDodge) const {
  // When dodging is ruled out, the short circuit also skips the random draw.
  blow.IsMiss = canDodge && Roll(attacked.missValue(attacker));
  if (blow.IsMiss) return;
  setDamage(blow, attacker, attacked);
  // The damage has been dealt by now, so the hooks may find the target at 0 hp.
  if (blow.IsCrit) RunHooks(&TalentHook::OnCirticalHit, actions, attacker, attacked);
  if (setStun(blow, attacker, attacked))
    RunHooks(&TalentHook::OnStunHit, actions, attacker, attacked);
}

// Attack 150 against defense 100 leaves a margin of 50. With an increase of 0.5 and a reduction of
// 0.25, the damage is 62.5, cut to 62. A critical hit adds its own share of the margin: with a
// crit increase of 0.5 and no reduction that is 75, so 137 in all.
void Blows::setDamage(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked) const {
  action.Damage = 1;
  // With a margin of 1 or less the blow does exactly 1 damage, and can neither be critical nor
  // heal the attacker.
  if (int64_t margin = attacker.attack - attacked.defense; margin > 1) {
    const BattleAttributeData &own = *attacker.attributeData, &other = *attacked.attributeData;
    int64_t damage =
        WholePart((1 + own.FinalIncreaseDamage - other.FinalReduceDamage) * float(margin));
    action.IsCrit = Roll(attacker.critValue(attacked));
    if (action.IsCrit)
      damage += WholePart((1 + own.IncreaseCritDamage - other.ReduceCritDamage) * float(margin));
    // Reductions can bring the factor to zero or below, so the floor keeps a hit from doing
    // nothing or healing the target.
    action.Damage = std::max<int64_t>(1, damage);
    if (logsDamage) LogDamage(action, attacker, attacked);
    setSuckBlood(action, attacker, attacked);
  }
  DealDamage(action, attacker, attacked);
}

// Returns true only for a new stun; a target already stunned isn't rolled for again, so OnStunHit
// doesn't repeat for it.
bool Blows::setStun(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked) {
  if (attacked.isStun || !Roll(attacker.stunValue(attacked))) return false;
  action.IsStun = attacked.isStun = true;
  return true;
}

void Blows::setSuckBlood(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked) {
  // Based on the blow's full damage, even where the target had less hp left. The action records
  // the amount before the cap below.
  action.HealthRecovery = WholePart(attacker.suckBloodValue(attacked) * float(action.Damage));
  // The hp in attributeData serves as the maximum, while the fighter's own hp is the current
  // value.
  attacker.hp = std::min(attacker.hp + action.HealthRecovery, attacker.attributeData->hp);
}

void Blows::DealDamage(BattleDetail& action, BattleEntity& attacker, BattleEntity& attacked) {
  attacker.totalDamage += action.Damage;
  // A target fought for damage keeps its hp and isn't marked dead; only the attacker's total
  // grows.
  if (attacked.isBattleForDamage) return;
  attacked.hp = std::max<int64_t>(0, attacked.hp - action.Damage);
  action.IsDeath = attacked.hp == 0;
}

BattleDetail& Blows::AddAction(BattleActions& actions, const BattleEntity& attacker,
                               const BattleEntity& attacked) {
  auto action = New<BattleDetail>();
  action->SelfId = attacker.id;
  action->TargetId = attacked.id;
  actions.push_back(action);
  return *action;
}

// The strict comparison means that a chance of 0 fails even on a draw of 0.
bool Blows::Roll(float chance) { return Random::Value() < chance; }

bool Blows::LeftActsFirst(const BattleEntity& left, const BattleEntity& right) {
  // On equal speed the left fighter begins.
  return left.speed >= right.speed;
}

Ptr<EntityStatus> Blows::StatusOf(const BattleEntity& fighter) {
  return New<EntityStatus>(fighter.id, fighter.hp, fighter.isStun, fighter.isPoison);
}

void Blows::AddGroup(BattleRound& round, const BattleActions& actions) {
  // A group is numbered by how many came before it, from 0, so skipped empty lists leave no gaps.
  if (!actions.empty())
    round.Details.push_back(New<RoundDetail>(int32_t(round.Details.size()), actions));
}

// Relies on the round's statuses describing its beginning. A stun received during the round isn't
// in them and therefore lasts into the next one. Once either fighter is down, stuns stay as they
// are.
void Blows::LiftStuns(const BattleRound& round, BattleEntity& left, BattleEntity& right) {
  if (left.hp < 1 || right.hp < 1) return;
  if (round.LeftStatus->IsStun) left.isStun = false;
  if (round.RightStatus->IsStun) right.isStun = false;
}
