// The fights of a battle, in which energy is health.
#include <algorithm>
#include <cmath>

#include "sandbox/Player.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

using DezariDozeror::DTO::PlayerInfo;

// In energy. Skills multiply a blow, and larger ones would leave a fight to whoever strikes first.
constexpr double kBlowOfSoldier = 330, kBlowOfGuard = 200;
constexpr int32_t kDuelRounds = 150, kStreakToAnnounce = 5;
constexpr size_t kKeptFights = 50;

struct Duellist {
  const Soldier* soldier = nullptr;  // none for a guard
  int32_t energy = 0;
  double blow = kBlowOfGuard;
};

// Powers in a group differ a thousandfold, so on the map they count only by a root.
Duellist DuellistOf(const Battle& battle, const Soldier& soldier) {
  // Ten times the mean power gives 10^0.1 = 1.26, a blow of about 415. The bounds keep it between
  // 231 and 495 before the buff.
  constexpr double kRoot = 0.1, kWeakest = 0.7, kStrongest = 1.5;
  double ratio = double(battle.MemberOf(soldier).Power) / double(battle.state.MeanPower);
  double blow = kBlowOfSoldier * std::clamp(std::pow(ratio, kRoot), kWeakest, kStrongest);
  if (battle.HasBuff(soldier.Side, kSoldierBuff)) blow *= 1 + kBuffPercent[kSoldierBuff] / 100.0;
  return {&soldier, soldier.Energy, blow};
}

// The buff belongs to the one who is struck but lowers the striker's blow. A guard has no soldier
// and so no such protection.
void SoftenBlow(const Battle& battle, Duellist& striker, const Duellist& struck) {
  if (struck.soldier && battle.HasBuff(struck.soldier->Side, kEnergyBuff))
    striker.blow *= 1 - kBuffPercent[kEnergyBuff] / 100.0;
}

// A hero keeps rates, skills and companions, but energy doesn't return in a fight.
Fighter FighterOnMap(const Battle& battle, const Duellist& duellist) {
  Fighter fighter;
  if (duellist.soldier)
    fighter = FighterOf(FindCharacter(battle.server, battle.MemberOf(*duellist.soldier).RoleId));
  fighter.attributes.hp = std::max(duellist.energy, 1);
  fighter.attributes.attack = std::llround(duellist.blow);
  fighter.attributes.defense = 0;
  fighter.attributes.suckBlood = fighter.attributes.IncreaseHeal = 0;
  fighter.reduceHeal = 1;
  return fighter;
}

// An attacker who can't win in time has lost.
void ResolveDuel(Battle& battle, const Duellist& attacker, const Duellist& defender, Duel& duel) {
  // The seed comes from the battle's dice, so the same state leads to the same fight.
  auto seed = uint32_t(battle.Roll(INT32_MAX));
  Fighter left = FighterOnMap(battle, attacker), right = FighterOnMap(battle, defender);
  // A winner keeps at least 1, because EndDuel recognises the attacker's victory by AttackerLeft
  // being above 0. The loser's field stays at its initial 0.
  if (ResolveFight(left, right, kDuelRounds, seed)->IsWin)
    duel.AttackerLeft = int32_t(std::max<int64_t>(left.Health(), 1));
  else
    duel.DefenderLeft = int32_t(right.Health());
}

// An event has thousands of fights on maps that no player has entered. They are only estimated.
void EstimateDuel(Battle& battle, const Duellist& attacker, const Duellist& defender, Duel& duel) {
  constexpr int32_t kLuck = 25;  // in percent, either way
  constexpr double kSkillsAgainstGuard = 2;
  // The roll puts luck between 75 and 125 percent. With equal blows and a roll of 5 the odds are
  // 0.8: to beat a soldier with 2000 energy costs 2000 / 0.8 = 2500. An attacker with 3000 wins
  // and keeps 500; one with 2000 loses and leaves the defender 2000 - 1600 = 400.
  double odds = attacker.blow / defender.blow * (100 - kLuck + battle.Roll(2 * kLuck + 1)) / 100;
  if (!defender.soldier) odds *= kSkillsAgainstGuard;
  double costOfWin = defender.energy / odds;
  if (costOfWin < attacker.energy)
    duel.AttackerLeft = std::max(1, attacker.energy - int32_t(costOfWin));
  else
    duel.DefenderLeft = std::max(1, defender.energy - int32_t(attacker.energy * odds));
}

}  // namespace

// Decides the outcome now and stores it as a duel. Until EndDuel applies it, the energies stay as
// they were and only the IsFighting flags show that the soldiers are engaged.
void Battle::BeginDuel(Soldier& soldier, Opponent opponent) {
  Duellist attacker = DuellistOf(*this, soldier), defender;
  if (opponent.SoldierIndex == kNone) {
    defender.energy = state.Sites[soldier.At].Guards[opponent.GuardIndex];
  } else {
    defender = DuellistOf(*this, state.Soldiers[opponent.SoldierIndex]);
    state.Soldiers[opponent.SoldierIndex].IsFighting = true;
  }
  soldier.IsFighting = true;
  SoftenBlow(*this, attacker, defender);
  SoftenBlow(*this, defender, attacker);

  Duel duel{soldier.At, IndexOf(soldier), opponent, state.Clock};
  // A single player among the soldiers is enough for the battle's further duels to be fought in
  // full.
  if (std::ranges::all_of(state.Soldiers, &Soldier::IsRival))
    EstimateDuel(*this, attacker, defender, duel);
  else
    ResolveDuel(*this, attacker, defender, duel);
  state.Duels.push_back(duel);
}

void Battle::EndDuel(const Duel& duel) {
  Soldier& attacker = state.Soldiers[duel.Attacker];
  int32_t index = duel.Defender.SoldierIndex;
  Soldier* defender = index == kNone ? nullptr : &state.Soldiers[index];
  // Both records are written before the energies change, because Describe reports the energy of
  // the moment and the result goes separately into FinalEnergy.
  RecordFight(attacker, duel);
  if (defender) RecordFight(*defender, duel);

  attacker.Energy = duel.AttackerLeft;
  (defender ? defender->Energy : state.Sites[duel.Site].Guards[duel.Defender.GuardIndex]) =
      duel.DefenderLeft;
  // For a guard either pointer is null: a beaten guard leaves no loser to send home, and a
  // victorious one no winner to reward.
  Soldier* winner = duel.AttackerLeft > 0 ? &attacker : defender;
  Soldier* loser = duel.AttackerLeft > 0 ? defender : &attacker;
  // The loser goes first, since Win tries to take the site and a beaten defender must have left it
  // by then.
  if (loser) Lose(*loser);
  if (winner) Win(*winner);
}

void Battle::RecordFight(Soldier& soldier, const Duel& duel) {
  bool isAttacker = IndexOf(soldier) == duel.Attacker;
  // Works for both sides: if AttackerLeft is 0, the defender gets false == false and has won.
  bool hasWon = isAttacker == (duel.AttackerLeft > 0);
  int32_t score = duel.Defender.SoldierIndex == kNone ? kScoreForGuard : kScoreForSoldier;
  if (!hasWon) score = kScoreForDefeat;
  Member& member = MemberOf(soldier);
  member.Score += score;
  ++(hasWon ? member.Wins : member.Losses);
  // Rivals collect score, wins and losses, but need neither history nor news.
  if (soldier.IsRival) return;

  auto own = Describe(duel.Site, {duel.Attacker, kNone}),
       other = Describe(duel.Site, duel.Defender);
  own->FinalEnergy = duel.AttackerLeft;
  other->FinalEnergy = duel.DefenderLeft;
  // Up to here own is the attacker. A defender's history needs the two the other way round.
  if (!isAttacker) std::swap(own, other);
  auto& fights = member.Fights.Edit();
  fights.insert(fights.begin(), New<BattleHistoryData>(board.sites[duel.Site].top, score, own,
                                                       other, int32_t(hasWon), hasWon));
  // The newest fight is in front and each call adds one, so dropping the last is enough to keep
  // the limit.
  if (fights.size() > kKeptFights) fights.pop_back();
  if (hasWon) return;
  soldier.NewsSite = duel.Site;
  soldier.BeatenBy = New<PlayerInfo>(other->RoleId, other->UnionId, other->ServerId);
}

void Battle::Win(Soldier& soldier) {
  soldier.IsFighting = false;
  // Read before the streak grows, so that a holder who wins again exceeds the old value and stays
  // the holder. Without a holder the bar is 4 and the fifth win in a row passes it; a mere tie
  // with the holder changes nothing.
  int32_t best = state.StreakHolder == kNone ? kStreakToAnnounce - 1
                                             : state.Soldiers[state.StreakHolder].Streak;
  if (++soldier.Streak > best) state.StreakHolder = IndexOf(soldier);
  TakeIfUndefended(soldier);
  if (soldier.IsRival) return;

  Items loot;
  for (Drop drop : kDrops)
    if (Roll(100) < drop.chance) loot.push_back({drop.item, 1});
  if (!loot.empty()) Grant(server.FindPlayer(MemberOf(soldier).RoleId), loot);
}

// The loser is back at the base at once.
void Battle::Lose(Soldier& soldier) {
  soldier.IsFighting = false;
  soldier.Streak = 0;
  // No successor is sought. Another soldier with a long streak takes the title with the next win,
  // because the bar has fallen back to 4.
  if (state.StreakHolder == IndexOf(soldier)) state.StreakHolder = kNone;
  // Weakness is an index into kPercentToLeave, so it must not grow past the last step.
  soldier.Weakness = std::min(soldier.Weakness + 1, WarEnergy::kMostWeakness);
  soldier.WeakSince = state.Clock;
  Place(soldier, board.bases[soldier.Side]);
}

}  // namespace Sandbox::GuildWar
