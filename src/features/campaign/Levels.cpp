/*
 * Answers what the campaign screens ask about levels, mainly by turning a level record into its
 * config row, which is null when there is no level to show.
 */
#include "features/campaign/Levels.h"

#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"

namespace Campaign {

// With 300 as the last id, LevelId 300 still finds its row, while 301 gives none: all levels are
// cleared. An empty table gives none as well.
Ptr<AdventureLevelConfig> RowOf(const Ptr<AdventureLevelInfo>& level) {
  auto last = LastLevel();
  if (!level || !last || level->LevelId > last->Id) return nullptr;
  return Lookup<AdventureLevelConfig>(level->LevelId);
}

Ptr<AdventureLevelConfig> LastLevel() {
  return ConfigManager::Instance().GetLastConfig<AdventureLevelConfig>();
}

std::string LabelOf(const Ptr<AdventureLevelConfig>& row) {
  return row ? row->Title() : Localize("Hud/no_more_levels");
}

// A record without monster attributes counts as power 0.
int64_t MonsterPowerOf(const AdventureLevelInfo& level) {
  return level.MonsterAttribute ? level.MonsterAttribute->BattleValue : 0;
}

void OpenMonsterDetails(const Ptr<AdventureLevelConfig>& row) {
  if (row) UIManager::Instance().Open<AttributeDetailUIContext>(row);
}

bool HasMagicCircle() { return UnlockManager::Instance().IsUnlock(Feature::Circles); }

}  // namespace Campaign
