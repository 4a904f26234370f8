/*
 * Finds the campaign level that suits a hero by scanning the table of adventure levels.
 */
#include "sandbox/world/Campaign.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"

namespace Sandbox {

int32_t LastCampaignLevelFor(int32_t heroLevel) {
  auto& levels = ConfigManager::Instance().GetList<AdventureLevelConfig>();
  // A hero below every monster's level still gets the first row.
  int32_t last = levels[0]->Id;
  for (auto& level : levels)
    if (level->MonsterLevel <= heroLevel) last = level->Id;
  return last;
}

}  // namespace Sandbox
