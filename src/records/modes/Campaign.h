/*
 * Holds a campaign level's state and its chapter's reward entries, each of which pairs a config id
 * with a flag for being collected.
 */
#pragma once

#include "engine/base/Reflect.h"

struct AttributeInfo;
struct RewardInfoData;

struct AdventureLevelInfo {
  int32_t LevelId = 0;
  Ptr<AttributeInfo> MonsterAttribute;
  Map<int32_t, int32_t> Rewards;         // counts by prop id
  List<Ptr<RewardInfoData>> RewardInfo;  // of the chapter
  FIELDS(LevelId, MonsterAttribute, Rewards, RewardInfo)
};

struct RewardInfoData {
  int32_t ConfigId = 0;
  bool GotReward = false;
  FIELDS(ConfigId, GotReward)
};
