#include "ui/support/DragonRewards.h"

#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"

void AddDragonReward(RewardList& rewards, int32_t kindId, int64_t count) {
  auto& kind = Lookup<DragonGenieConfig>(kindId);
  if (!kind) return;
  auto reward = New<BattleReward>();
  reward->itemIcon = kind->Icon;
  reward->itemBg = kind->QualityIconBackground;
  reward->itemCount = count;
  reward->name = Utils::TextOf("DragonGenie", kind->Id, "_dragon_genie_name");
  if (auto quality = Utils::GetQualityConfig(kind->Quality)) reward->nameColor = quality->ColorStr;
  rewards.push_back(reward);
}
