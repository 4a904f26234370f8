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
