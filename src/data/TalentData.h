#pragma once

#include "records/growth/Talent.h"

struct BonusAttributeData;

// What the player's talents give. As a record: a talent of the local battles.
struct TalentData {
  using TalentBonusData = ::TalentBonusData;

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
  // These do nothing, because only the server changes the count of fragments.
  void addFragments(int64_t /*count*/) {}
  void reduceFragments(int64_t /*count*/) {}
  List<TalentBonusData> GetBonus();
  void AddUpBonus(BonusAttributeData& sum);
};

// How many fragments of the talent the player owns.
int64_t GetFragmentCount(const TalentDetail& talent);
