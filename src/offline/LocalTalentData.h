#pragma once

#include "records/growth/Talent.h"

struct BonusAttributeData;

// A talent of the offline game.
struct LocalTalentData {
  static constexpr int32_t MAX_TALENT_LOTTERY = 50;  // draws until a rare talent is guaranteed
  int32_t configId = 0, level = 0, fragmentsToGet = 0;
  FIELDS(configId, level, fragmentsToGet)

  Ptr<TalentConfig> config;

  static Ptr<LocalTalentData> GetTalentData(int32_t talentId);
  static Ptr<LocalTalentData> GetRandomTalentData();  // a draw
  void Save() const;
  const Ptr<TalentConfig>& getConfig();
  int64_t getFragments();
  // These do nothing, because only the server changes the count of fragments.
  void addFragments(int64_t /*count*/) {}
  void reduceFragments(int64_t /*count*/) {}
  List<TalentBonusData> GetBonus();
  void AddUpBonus(BonusAttributeData& sum);
};
