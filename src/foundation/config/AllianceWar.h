#pragma once

#include "foundation/config/BaseConfig.h"

// What places and matches of the alliance war earn. `RankId` is the medal, and a `MaxRank` of 0
// leaves the tier open-ended.
struct AllianceWarRewardConfig : BaseConfig {
  int32_t Type = 0, RankId = 0, MinRank = 0, MaxRank = 0;
  List<int32_t> Props, PropsCount;
  FIELDS_OF(BaseConfig, Type, RankId, MinRank, MaxRank, Props, PropsCount)
  static constexpr auto References = "PropsConfig: Props";
};
