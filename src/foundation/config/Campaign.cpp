/*
 * Makes the campaign and dungeon tables during static initialization, and works out the texts and
 * prices that rows derive from their own cells.
 */
#include "foundation/config/Campaign.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "foundation/ConfigTables.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"

namespace {

const ConfigTables<AdventureLevelConfig, ChapterRewardConfig, DungeonTowerConfig,
                   DungeonTowerBuffConfig, EggDungeonConfig, GenieDungeonConfig,
                   GoddessDungeonConfig, InstanceDungeonConfig, CoveMenuListConfig,
                   CollectablePropsConfig, GenieDungeonDamageLevelConfig, CollectableWeightsConfig>
    campaignTables;

}  // namespace

std::string AdventureLevelConfig::Title() const {
  return Localize("Numbers/adventure", LevelNumberOf(*this));
}

std::string AdventureLevelConfig::GetAdventureLevelName() const {
  // The cell is translated first and filled afterwards, so each translation has to keep the
  // placeholder.
  return Format(TranslateCell(Name), LevelNumberOf(*this));
}

int32_t EggDungeonConfig::SweepPrice(int32_t sweepsMade) const {
  // An empty list would give clamp an upper bound of -1, below its lower one, which is undefined.
  if (QuickCost.empty()) return 0;
  // With prices 10, 20, 30, no sweeps made gives 10, two give 30, and seven still give 30.
  return QuickCost[size_t(std::clamp(sweepsMade, 0, int32_t(QuickCost.size()) - 1))];
}
