/*
 * Plays out whole fights and returns the record that shows them. `ResolveFight` and `ResolveChain`
 * both go through `Resolve`, which pits the hero's `Combatant` against one opponent after another,
 * round by round, until the hero falls, the opponents run out or the rounds are used up. What is
 * left of each fighter's health goes back into its `wounds`, and `ResolveFight` reads the outcome
 * from there.
 */
#include "sandbox/fights/Resolver.h"

#include <algorithm>
#include <stdexcept>

#include "records/fights/Blows.h"
#include "sandbox/fights/Combatant.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

constexpr int32_t kLeftId = 1, kRightId = 2;

Ptr<BattleData> RecordOf(const Fighter& left, const Fighter& right, int32_t maxRounds) {
  auto record = New<BattleData>();
  record->MaxRound = maxRounds;
  record->LeftId = kLeftId;
  record->RightId = kRightId;
  record->LeftMaxHp = left.attributes.hp;
  record->RightMaxHp = right.attributes.hp;
  // Counts earlier wounds, unlike the maximum above: 900 health with 300 wounds starts at 600.
  record->StartMonsterHp = right.Health();
  record->LeftMagicCircleIndex = left.circleIndex;
  record->RightMagicCircleIndex = right.circleIndex;
  record->LeftSymbolActive = left.HasEnergy();
  record->RightSymbolActive = right.HasEnergy();
  record->ActiveTalents = {{kLeftId, List(left.talents)}, {kRightId, List(right.talents)}};
  record->RightTalentLevels = List(right.talentLevels);
  record->Dragons = {{kLeftId, List(left.dragons)}, {kRightId, List(right.dragons)}};
  record->Rewards = kEmpty;
  record->ChapterRewards = kEmpty;
  return record;
}

// Poison, then the skills that open a round, then the turns; the faster fighter first each time.
Ptr<BattleRound> FightRound(int32_t number, Combatant& left, Combatant& right) {
  // Both states are noted before anything happens in the round.
  auto round = New<BattleRound>(number, left.Status(), right.Status());
  round->Details = kEmpty;
  // Decided once, so a change of speed during the round has no effect on its order.
  Combatant* first = Blows::LeftActsFirst(left.body, right.body) ? &left : &right;
  for (auto phase : {&Combatant::SufferPoison, &Combatant::BeginRound, &Combatant::TakeTurn}) {
    for (Combatant* each : {first, first->foe}) {
      // Each fighter's part in each phase becomes a group of its own.
      BattleActions actions;
      (each->*phase)(actions);
      Blows::AddGroup(*round, actions);
    }
  }
  Blows::LiftStuns(*round, left.body, right.body);
  // Comes after both turns, so that a state lasts through the whole round for either fighter.
  left.EndRound();
  right.EndRound();
  return round;
}

// A change of monsters ends the round, because playback sets the bars only as a round begins.
void AddMonsterChange(BattleRound& round, size_t fallenIndex) {
  auto change = New<BattleDetail>();
  change->SelfId = kRightId;
  change->NextMonster = true;
  change->MonsterIndex = int32_t(fallenIndex);
  Blows::AddGroup(round, {change});
}

Ptr<BattleData> Resolve(Fighter& hero, std::span<Fighter> opponents, int32_t maxRounds,
                        uint32_t seed) {
  // Stays in scope for the whole fight. Its text depends on the seed alone.
  SeededChance chance("fight " + std::to_string(seed));
  auto record = RecordOf(hero, opponents.front(), maxRounds);
  auto& rounds = record->BattleRounds.Edit();
  // The limit covers the whole chain: if the first monster falls in round 6 of 15, nine rounds
  // remain for the others.
  auto goesOn = [&] { return int32_t(rounds.size()) < maxRounds; };

  // Outlives the loop, so the hero takes wounds, energy, bonuses, states and skill uses along to
  // the next opponent.
  Combatant left(hero, kLeftId);
  for (size_t i = 0; i < opponents.size(); ++i) {
    Combatant right(opponents[i], kRightId);
    // Set anew each time, because `right` lives only for one pass.
    left.foe = &right;
    right.foe = &left;
    while (goesOn() && left.IsAlive() && right.IsAlive())
      rounds.push_back(FightRound(int32_t(rounds.size()) + 1, left, right));
    right.StoreWounds();
    // Either the hero has fallen or the rounds are over. Opponents further on keep the wounds they
    // came with.
    if (right.IsAlive()) break;
    // There is a last round to add to, since an opponent starts with at least 1 health and can
    // only have lost it in one.
    if (i + 1 < opponents.size()) AddMonsterChange(*rounds.back(), i);
  }
  left.StoreWounds();
  record->LeftTotalDamage = left.body.totalDamage;
  return record;
}

}  // namespace

Ptr<BattleData> ResolveFight(Fighter& left, Fighter& right, int32_t maxRounds, uint32_t seed) {
  auto record = Resolve(left, {&right, 1}, maxRounds, seed);
  // The left side wins only by bringing the right one down; running out of rounds counts as a
  // loss.
  record->IsWin = right.Health() < 1;
  if (!right.roleId.empty()) record->winId = record->IsWin ? left.roleId : right.roleId;
  return record;
}

Ptr<BattleData> ResolveChain(Fighter& left, std::span<Fighter> monsters, int32_t maxRounds,
                             uint32_t seed) {
  // `Resolve` takes the first opponent without checking that there is one.
  if (monsters.empty()) throw std::invalid_argument("a chain needs a monster");
  auto record = Resolve(left, monsters, maxRounds, seed);
  for (const Fighter& monster : monsters) {
    record->MonsterIds.push_back(monster.monsterId);
    // Ends up as the largest maximum in the chain: 500, 900 and 700 give 900.
    record->RightMaxHp = std::max(record->RightMaxHp, monster.attributes.hp);
  }
  return record;
}

}  // namespace Sandbox
