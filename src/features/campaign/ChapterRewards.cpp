/*
 * Holds the rules for chapter rewards: their order, when one is reached, and how many wait.
 * MilestonesOf joins the record's entries with their config rows, and the red point is counted
 * from its result. Callers sort a fresh record first, since that also drops null entries.
 */
#include "features/campaign/ChapterRewards.h"

#include <algorithm>

#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"

namespace Campaign {

std::string NameOf(const ChapterRewardConfig& reward) {
  auto& level = Lookup<AdventureLevelConfig>(reward.LevelId);
  return level ? level->Title() : "";
}

Ptr<ChapterRewardConfig> GetChapterReward(int32_t levelId) {
  return FirstWith(&ChapterRewardConfig::LevelId, levelId,
                   ConfigManager::Instance().GetList<ChapterRewardConfig>());
}

void SortRewards(AdventureLevelInfo& level) {
  // Null entries must go before the sort, whose key dereferences each one.
  std::erase_if(level.RewardInfo.Edit(), [](auto& entry) { return !entry; });
  // False sorts before true, then lower ids come first: claimed 1, unclaimed 3, unclaimed 2
  // becomes 2, 3, 1.
  std::ranges::stable_sort(level.RewardInfo.Edit(), {}, [](const Ptr<RewardInfoData>& entry) {
    return std::pair(entry->GotReward, entry->ConfigId);
  });
}

// Expects no null entries, as SortRewards leaves them.
std::vector<Milestone> MilestonesOf(const AdventureLevelInfo& level) {
  std::vector<Milestone> milestones;
  for (auto& entry : level.RewardInfo) {
    auto& row = Lookup<ChapterRewardConfig>(entry->ConfigId);
    if (!row) continue;
    // Zero or less in RewardEquip means that no equipment belongs to the reward.
    auto piece = row->RewardEquip > 0 ? Lookup<PropsConfig>(row->RewardEquip) : nullptr;
    // A reward counts as reached only once the record's level lies beyond its own: the one for
    // level 10 is reached at LevelId 11, not at 10.
    milestones.push_back({.id = row->Id,
                          .title = NameOf(*row),
                          .items = {row->RewardItem, row->ItemCount},
                          .piece = piece,
                          .isReached = row->LevelId < level.LevelId,
                          .isClaimed = entry->GotReward});
  }
  return milestones;
}

void UpdateRewardPoint(const AdventureLevelInfo& level) {
  auto waiting = std::ranges::count_if(MilestonesOf(level), &Milestone::CanBeClaimed);
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Adventure_Reward_Available,
                                            int32_t(waiting));
}

// An id that is not in the record marks nothing, but the red point is still counted again.
void RecordClaim(AdventureLevelInfo& level, int32_t configId) {
  if (auto entry = FirstWith(&RewardInfoData::ConfigId, configId, level.RewardInfo))
    entry->GotReward = true;
  UpdateRewardPoint(level);
}

}  // namespace Campaign
