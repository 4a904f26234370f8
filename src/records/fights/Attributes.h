#pragma once

#include "foundation/config/Enums.h"
#include "records/Battle.h"

// Monsters' rows, equipment and the hero's attributes all name their values alike, so these add
// any of them to a fighter's attributes.

template <class Source>
void AddRates(BattleAttributeData& sum, const Source& source) {
  sum.crit += source.Crit;
  sum.combo += source.Combo;
  sum.counter += source.Counter;
  sum.stun += source.Stun;
  sum.suckBlood += source.SuckBlood;
  sum.miss += source.Miss;
}

template <class Source>
void AddResistances(BattleAttributeData& sum, const Source& source) {
  sum.antCrit += source.AntCrit;
  sum.antCombo += source.AntCombo;
  sum.antCounter += source.AntCounter;
  sum.antStun += source.AntStun;
  sum.antSuckBlood += source.AntSuckBlood;
  sum.antMiss += source.AntMiss;
}

template <class Source>
void AddModifiers(BattleAttributeData& sum, const Source& source) {
  sum.IncreaseHeal += source.IncreaseHeal;
  sum.IncreaseCritDamage += source.IncreaseCritDamage;
  sum.ReduceCritDamage += source.ReduceCritDamage;
  sum.FinalIncreaseDamage += source.FinalIncreaseDamage;
  sum.FinalReduceDamage += source.FinalReduceDamage;
  sum.IncreaseSprite += source.IncreaseSprite;
  sum.ReduceSprite += source.ReduceSprite;
}

// The four base values, the rates and the resistances.
template <class Source>
void AddAttributes(BattleAttributeData& sum, const Source& source) {
  sum.hp += source.Hp;
  sum.defense += source.Defense;
  sum.attack += source.Attack;
  sum.speed += source.Speed;
  AddRates(sum, source);
  AddResistances(sum, source);
}

// A base value grows by this fraction of itself; any other attribute has the value added. Types
// that a fighter doesn't have are ignored.
void ApplyBonus(BattleAttributeData& attributes, BonusTypeEnum type, float value);

// Truncates toward zero, and stays far enough within 64 bits for sums of such numbers.
int64_t WholePart(double value);
