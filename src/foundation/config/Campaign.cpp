#include "foundation/config/Campaign.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "foundation/ConfigTables.h"
#include "foundation/config/Enums.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/TableTexts.h"

namespace {

const ConfigTables<AdventureLevelConfig, ChapterRewardConfig, DungeonTowerConfig,
                   DungeonTowerBuffConfig, EggDungeonConfig, GenieDungeonConfig,
                   GoddessDungeonConfig, InstanceDungeonConfig, CoveMenuListConfig,
                   CollectablePropsConfig, GenieDungeonDamageLevelConfig, CollectableWeightsConfig>
    campaignTables;

using Rate = std::pair<float, BonusTypeEnum>;

std::string NameOfHighest(std::vector<Rate> rates) {
  std::sort(rates.rbegin(), rates.rend());
  if (rates[0].first == rates[1].first) return {};
  return Utils::GetAttributeName2(rates[0].second);
}

template <class Row>
std::string HighestRate(const Row& row) {
  using enum BonusTypeEnum;
  return NameOfHighest({{row.Stun, Stun},
                        {row.Crit, Crit},
                        {row.Combo, Combo},
                        {row.Miss, Miss},
                        {row.Counter, Counter},
                        {row.SuckBlood, SuckBlood}});
}

template <class Row>
std::string HighestResistance(const Row& row) {
  using enum BonusTypeEnum;
  return NameOfHighest({{row.AntStun, AntStun},
                        {row.AntCrit, AntCrit},
                        {row.AntCombo, AntCombo},
                        {row.AntMiss, AntMiss},
                        {row.AntCounter, AntCounter},
                        {row.AntSuckBlood, AntSuckBlood}});
}

}  // namespace

std::string AdventureLevelConfig::GetAdventureLevelName() const {
  return Format(TranslateCell(Name), LevelNumberOf(*this));
}
std::string AdventureLevelConfig::GetMaxAttribute() const { return HighestRate(*this); }
std::string AdventureLevelConfig::GetMaxAttributeAnt() const { return HighestResistance(*this); }
std::string DungeonTowerConfig::GetMaxAttribute() const { return HighestRate(*this); }
std::string DungeonTowerConfig::GetMaxAttributeAnt() const { return HighestResistance(*this); }

int32_t EggDungeonConfig::SweepPrice(int32_t sweepsMade) const {
  if (QuickCost.empty()) return 0;
  return QuickCost[size_t(std::clamp(sweepsMade, 0, int32_t(QuickCost.size()) - 1))];
}
