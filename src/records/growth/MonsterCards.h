#pragma once

#include <map>

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct MonsterCardCollectionDetail;
struct MonsterCardDetail;

struct MonsterCardsAllData {
  std::string RoleId;
  Map<std::string, Ptr<MonsterCardDetail>> MonsterCards;           // by id
  Map<std::string, Ptr<MonsterCardCollectionDetail>> Collections;  // by id
  FIELDS(RoleId, MonsterCards, Collections)

  // Both have an entry for every type from Attack to AntAttr. The cards that belong to collections
  // count with the collections.
  std::map<BonusTypeEnum, float> GetCardsBonusTypeSumValues() const;
  std::map<BonusTypeEnum, float> GetCollectionsBonusTypeSumValues() const;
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
