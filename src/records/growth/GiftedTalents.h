#pragma once

#include "engine/base/Reflect.h"

struct GiftedConfig;
struct GiftedDetail;
struct RoleConfigsData;

struct RoleGiftedData {
  Map<int32_t, Ptr<GiftedDetail>> AllGifted;
  Map<int32_t, int32_t> CostCount;  // spent, by tier
  FIELDS(AllGifted, CostCount)

  int32_t GetGiftedLevel(int32_t id) const;  // 0 for a talent that isn't active

  List<Ptr<RoleConfigsData>> RoleConfigsDataList;  // built on first use
};

struct GiftedDetail {
  int32_t Id = 0, Level = 0;
  int32_t LevelCostCount = 0;  // spent in the tier
  FIELDS(Id, Level, LevelCostCount)
};

inline int32_t RoleGiftedData::GetGiftedLevel(int32_t id) const {
  auto talent = AllGifted.Get(id);
  return talent ? talent->Level : 0;
}

struct RoleConfigsData {
  int32_t CostMax = 0, NeedNum = 0, GiftedLevel = 0;  // from the tier's first row
  List<Ptr<GiftedConfig>> GiftedConfigs;
  FIELDS(CostMax, NeedNum, GiftedLevel, GiftedConfigs)
};
