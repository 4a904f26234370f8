#pragma once

#include <string>

#include "foundation/config/Campaign.h"
#include "records/modes/Campaign.h"

// What the campaign's screens share about levels.
namespace Campaign {

// Returns none without a record, and beyond the last level.
Ptr<AdventureLevelConfig> RowOf(const Ptr<AdventureLevelInfo>& level);
Ptr<AdventureLevelConfig> LastLevel();
// Without a row it says that no level follows.
std::string LabelOf(const Ptr<AdventureLevelConfig>& row);
int64_t MonsterPowerOf(const AdventureLevelInfo& level);
void OpenMonsterDetails(const Ptr<AdventureLevelConfig>& row);
bool HasMagicCircle();

}  // namespace Campaign
