#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct TalentCollection;
struct TalentCollectionConfig;
struct TalentConfig;
struct TalentDetail;

struct TalentBonusData {
  BonusTypeEnum type = {};
  float value = 0;
  std::string name;  // localized
  FIELDS(type, value, name)
};

// The permanent bonuses of a talent: it gains one with each of its first four levels. Each grows
// with every fifth level from the one that gave it.
List<TalentBonusData> GetTalentBonuses(const Ptr<TalentConfig>& row, int32_t level);

struct Talent {
  List<int32_t> InBattleTalents;
  int32_t GetTalentTimes = 0;
  int32_t AdGetTimes = 0;  // adverts watched today
  Map<int32_t, Ptr<TalentDetail>> AllTalents;
  List<Ptr<TalentCollection>> Collections;
  FIELDS(InBattleTalents, GetTalentTimes, AdGetTimes, AllTalents, Collections)
};

struct TalentDetail {
  int32_t ConfigId = 0;
  int32_t Level = 0;  // 0 before activation
  int32_t BattleEffectLevel = 0;
  float BattleEffectValue = 0, BattleEffectValue1 = 0, PermanentBonus1Value = 0,
        PermanentBonus2Value = 0, PermanentBonus3Value = 0, PermanentBonus4Value = 0;
  int32_t UpgradeNeed = 0;  // fragments for the next level
  FIELDS(ConfigId, Level, BattleEffectLevel, BattleEffectValue, BattleEffectValue1,
         PermanentBonus1Value, PermanentBonus2Value, PermanentBonus3Value, PermanentBonus4Value,
         UpgradeNeed)

  const Ptr<TalentConfig>& GetConfig() const;
  List<TalentBonusData> GetBonus() const;  // one more with each of the first levels
};

struct TalentCollection {
  int32_t ConfigId = 0;
  List<int32_t> TalentIds;
  int32_t Level = 0;
  float BonusValue = 0;
  FIELDS(ConfigId, TalentIds, Level, BonusValue)

  const Ptr<TalentCollectionConfig>& GetConfig() const;
};
