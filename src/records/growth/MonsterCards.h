#pragma once

#include "engine/base/Reflect.h"

struct MonsterCardCollectionDetail;
struct MonsterCardDetail;

struct MonsterCardsAllData {
  std::string RoleId;
  Map<std::string, Ptr<MonsterCardDetail>> MonsterCards;           // by id
  Map<std::string, Ptr<MonsterCardCollectionDetail>> Collections;  // by id
  FIELDS(RoleId, MonsterCards, Collections)
};

struct MonsterCardDetail {
  int32_t ConfigId = 0;
  int32_t Level = 0;      // 0 when not unlocked
  int32_t BonusType = 0;  // a BonusTypeEnum
  int32_t BonusValue = 0;
  FIELDS(ConfigId, Level, BonusType, BonusValue)
};

struct MonsterCardCollectionDetail {
  int32_t ConfigId = 0, Level = 0;
  List<int32_t> MonsterIds;
  float BonusType = 0;  // a BonusTypeEnum with decimals
  float BonusValue = 0;
  FIELDS(ConfigId, Level, MonsterIds, BonusType, BonusValue)
};
