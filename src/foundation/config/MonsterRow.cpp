#include "foundation/config/MonsterRow.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "foundation/config/Enums.h"
#include "foundation/utils/Lookups.h"

namespace {

using Rate = std::pair<float, BonusTypeEnum>;

std::string NameOfHighest(std::vector<Rate> rates) {
  std::sort(rates.rbegin(), rates.rend());
  if (rates[0].first == rates[1].first) return {};
  return Utils::GetAttributeName2(rates[0].second);
}

}  // namespace

std::string MonsterRow::GetMaxAttribute() const {
  using Type = BonusTypeEnum;
  return NameOfHighest({{Stun, Type::Stun},
                        {Crit, Type::Crit},
                        {Combo, Type::Combo},
                        {Miss, Type::Miss},
                        {Counter, Type::Counter},
                        {SuckBlood, Type::SuckBlood}});
}

std::string MonsterRow::GetMaxAttributeAnt() const {
  using Type = BonusTypeEnum;
  return NameOfHighest({{AntStun, Type::AntStun},
                        {AntCrit, Type::AntCrit},
                        {AntCombo, Type::AntCombo},
                        {AntMiss, Type::AntMiss},
                        {AntCounter, Type::AntCounter},
                        {AntSuckBlood, Type::AntSuckBlood}});
}
