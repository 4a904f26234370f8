#pragma once

#include "engine/base/Reflect.h"

struct LevelBaseAttribute;
struct MagicCircleLevelConfig;

namespace Props {
constexpr int32_t BreakthroughStone = 10008;
}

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

  // A circle's id is this plus its index. Index 0 is the ordinary stone, which has no row and
  // whose id may also be 0.
  static constexpr int32_t kIdOfIndexZero = 10000, kChoices = 7;

  int32_t WornIndex() const;
  bool Owns(int32_t index) const;
  // The row of the current star, or of one so many stars later. It may be absent.
  Ptr<MagicCircleLevelConfig> StarRow(int32_t starsAhead = 0) const;
  bool IsBreakthroughDue() const { return CircleLevel == BreakthroughLevel; }
  bool IsAtLastLevel() const;
};
