#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct BonusAttributeData;
struct TalentCollection;
struct TalentCollectionConfig;
struct TalentConfig;
struct TalentDetail;

// What the player's talents give. As a record: a talent of the local battles.
struct TalentData {
  struct TalentBonusData {
    BonusTypeEnum type = {};
    float value = 0;
    std::string name;  // localized
    FIELDS(type, value, name)
  };
  static Ptr<TalentDetail> GetTalentDetail(int32_t talentId);  // none when the player lacks it
  static float GetCollectionBonus(BonusTypeEnum type);

  static constexpr int32_t MAX_TALENT_LOTTERY = 50;  // a rare one is certain then
  int32_t configId = 0, level = 0, fragmentsToGet = 0;
  FIELDS(configId, level, fragmentsToGet)

  Ptr<TalentConfig> config;

  static Ptr<TalentData> GetTalentData(int32_t talentId);
  static Ptr<TalentData> GetRandomTalentData();  // a draw
  void Save() const;
  const Ptr<TalentConfig>& getConfig();
  int64_t getFragments();
  List<TalentBonusData> GetBonus();
  void AddUpBonus(BonusAttributeData& sum);
};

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
  int64_t GetFragmentCount() const;
  List<TalentData::TalentBonusData> GetBonus() const;  // one more with each of the first levels
};

struct TalentCollection {
  int32_t ConfigId = 0;
  List<int32_t> TalentIds;
  int32_t Level = 0;
  float BonusValue = 0;
  FIELDS(ConfigId, TalentIds, Level, BonusValue)

  const Ptr<TalentCollectionConfig>& GetConfig() const;
};
