/*
 * Turns the config rows of one reward type into tiers, which the lookup by medal and place then
 * scans in table order.
 */
#include "records/guild/AllianceWarRewards.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/AllianceWar.h"

List<Ptr<UnionAWRewardData>> WarRewardsOf(WarRewardType type) {
  List<Ptr<UnionAWRewardData>> tiers = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<AllianceWarRewardConfig>())
    if (row->Type == int32_t(type))
      tiers.push_back(
          New<UnionAWRewardData>(UnionAWRewardData{row->Id, row->Type, row->MinRank, row->MaxRank,
                                                   row->RankId, row->Props, row->PropsCount}));
  return tiers;
}

Ptr<UnionAWRewardData> WarRewardAt(WarRewardType type, int32_t medal, int32_t place) {
  // The first match wins. A MaxRank of 0 leaves a tier open-ended: with MinRank 101, place 5000
  // still matches.
  for (auto& tier : WarRewardsOf(type))
    if (tier->RankId == medal && place >= tier->MinRank &&
        (place <= tier->MaxRank || tier->MaxRank == 0))
      return tier;
  return nullptr;
}
