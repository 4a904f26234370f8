#pragma once

#include "records/guild/AllianceWar.h"

// The values of `Type` in AllianceWarRewardConfig.
ENUM(WarRewardType, GuildWeek = 1, PlayerWeek, GuildSeason, PlayerSeason, Win, Loss)

// The table's tiers of one type, for all medals.
List<Ptr<UnionAWRewardData>> WarRewardsOf(WarRewardType type);
// Returns the tier that holds this place in a league, or nullptr.
Ptr<UnionAWRewardData> WarRewardAt(WarRewardType type, int32_t medal, int32_t place);
