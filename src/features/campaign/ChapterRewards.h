#pragma once

#include <string>

#include "features/campaign/ChapterRewardListItem.h"
#include "foundation/config/Campaign.h"
#include "records/modes/Campaign.h"

// The rules of chapter rewards, on the level record that lists them.
namespace Campaign {

std::string NameOf(const ChapterRewardConfig& reward);
// Returns none for a level without a chapter reward.
Ptr<ChapterRewardConfig> GetChapterReward(int32_t levelId);

// Puts unclaimed entries first, each kind by its id.
void SortRewards(AdventureLevelInfo& level);
// In the record's order. Entries without a row are left out.
std::vector<Milestone> MilestonesOf(const AdventureLevelInfo& level);
// Sets the red point to the number of rewards that wait to be claimed.
void UpdateRewardPoint(const AdventureLevelInfo& level);
// Marks the entry as claimed, also for the red point.
void RecordClaim(AdventureLevelInfo& level, int32_t configId);

}  // namespace Campaign
