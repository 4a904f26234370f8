#include "records/Battle.h"

#include <algorithm>
#include <utility>

void BattleEntity::Init() {
  const BattleAttributeData& from = *attributeData;
  hp = from.hp;
  attack = from.attack;
  defense = from.defense;
  speed = from.speed;
  crit = from.crit;
  combo = from.combo;
  stun = from.stun;
  counter = from.counter;
  miss = from.miss;
  suckBlood = from.suckBlood;
}

float BattleEntity::critValue(const BattleEntity& target) const {
  return std::max(0.f, crit - target.attributeData->antCrit);
}
float BattleEntity::comboValue(const BattleEntity& target) const {
  return std::max(0.f, combo - target.attributeData->antCombo);
}
float BattleEntity::stunValue(const BattleEntity& target) const {
  return std::max(0.f, stun - target.attributeData->antStun);
}
float BattleEntity::counterValue(const BattleEntity& target) const {
  return std::max(0.f, counter - target.attributeData->antCounter);
}
float BattleEntity::missValue(const BattleEntity& target) const {
  return std::max(0.f, miss - target.attributeData->antMiss);
}
float BattleEntity::suckBloodValue(const BattleEntity& target) const {
  return std::max(0.f, suckBlood - target.attributeData->antSuckBlood);
}

void BattleData::Invert() {
  std::swap(LeftMaxHp, RightMaxHp);
  std::swap(LeftId, RightId);
  std::swap(LeftMagicCircleIndex, RightMagicCircleIndex);
  std::swap(LeftSymbolActive, RightSymbolActive);
  std::swap(LeftTalentLevels, RightTalentLevels);
  for (auto& round : BattleRounds)
    if (round) round->Invert();
}

void BattleRound::Invert() { std::swap(LeftStatus, RightStatus); }
