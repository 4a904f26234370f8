#pragma once

#include "engine/base/Reflect.h"

struct LevelBaseAttribute;

struct MagicCircle {
  int32_t BattleCircleId = 0, CircleLevel = 0, CircleStar = 0;
  int32_t UpgradeUseCount = 0;  // spent at this level
  List<int32_t> UnlockCircleIds;
  int32_t UpgradePropsId = 0;
  int32_t UpgradeAllCount = 0;  // needed for this level
  int32_t BreakthroughPropsId = 0;
  int32_t BreakthroughLevel = 0;  // where the breakthrough is due
  int32_t BreakthroughNeedCount = 0;
  Ptr<LevelBaseAttribute> CurrentAttribute, NextAttribute;
  float SpecifyAnt = 0, BaseAnt = 0;
  FIELDS(BattleCircleId, CircleLevel, CircleStar, UpgradeUseCount, UnlockCircleIds, UpgradePropsId,
         UpgradeAllCount, BreakthroughPropsId, BreakthroughLevel, BreakthroughNeedCount,
         CurrentAttribute, NextAttribute, SpecifyAnt, BaseAnt)
};
