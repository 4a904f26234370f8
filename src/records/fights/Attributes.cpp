/*
 * Applies one typed bonus to a fighter's attributes. The enum's number selects an entry from two
 * tables of member pointers, laid end to end, and two group types cover several entries at once.
 */
#include "records/fights/Attributes.h"

#include <algorithm>
#include <iterator>

void ApplyBonus(BattleAttributeData& attributes, BonusTypeEnum type, float value) {
  using Data = BattleAttributeData;
  // Both lists follow BonusTypeEnum.
  constexpr int64_t Data::* kBaseValues[] = {&Data::attack, &Data::hp, &Data::defense,
                                             &Data::speed};
  // The six rates come first and the six resistances follow in the same order, which the group
  // bonuses rely on. Moving an entry would redirect its bonus type to another attribute.
  constexpr float Data::* kFractions[] = {&Data::crit,
                                          &Data::combo,
                                          &Data::counter,
                                          &Data::stun,
                                          &Data::suckBlood,
                                          &Data::miss,
                                          &Data::antCrit,
                                          &Data::antCombo,
                                          &Data::antCounter,
                                          &Data::antStun,
                                          &Data::antSuckBlood,
                                          &Data::antMiss,
                                          &Data::IncreaseHeal,
                                          &Data::IncreaseCritDamage,
                                          &Data::ReduceCritDamage,
                                          &Data::FinalIncreaseDamage,
                                          &Data::FinalReduceDamage,
                                          &Data::IncreaseSprite,
                                          &Data::ReduceSprite};
  constexpr size_t kRateCount = 6;

  size_t index = size_t(type);
  if (index < std::size(kBaseValues)) {
    int64_t& base = attributes.*kBaseValues[index];
    // Bonuses compound and each step drops the fraction: 0.25 applied twice to 200 gives 250, then
    // 312.
    base = WholePart(double(1 + value) * double(base));
  } else if (index -= std::size(kBaseValues); index < std::size(kFractions)) {
    // The index is at least 4 when the subtraction runs, so it can't wrap; type 6 becomes 2, the
    // counter rate.
    attributes.*kFractions[index] += value;
  } else if (type == BonusTypeEnum::FightAttr || type == BonusTypeEnum::AntAttr) {
    // FightAttr covers entries 0 to 5 and AntAttr 6 to 11.
    size_t first = type == BonusTypeEnum::FightAttr ? 0 : kRateCount;
    for (size_t i = first; i < first + kRateCount; ++i) attributes.*kFractions[i] += value;
  }
}

int64_t WholePart(double value) {
  constexpr double kLimit = 1e16;
  // Clamping has to come before the cast, since converting a double beyond the range of int64_t is
  // undefined.
  return int64_t(std::clamp(value, -kLimit, kLimit));
}
