#pragma once

#include "records/growth/Talent.h"

struct BonusAttributeData;
struct RoleGiftedData;

// A talent in the local battles. The first two functions look up the player's real talents.
struct TalentData {
  using TalentBonusData = ::TalentBonusData;

  static Ptr<TalentDetail> GetTalentDetail(int32_t talentId);  // none when the player lacks it
  static float GetCollectionBonus(BonusTypeEnum type);

  static constexpr int32_t MAX_TALENT_LOTTERY = 50;  // draws until a rare talent is guaranteed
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
// Returns whether the fragments suffice to unlock or upgrade the talent.
bool IsTalentReady(int32_t talentId);
// The player's records, or empty ones while the server has sent none.
const Talent& GetTalents();
const RoleGiftedData& GetGiftedTalents();
// Lasts until the next login.
void SetPaysFeathersWithGems(bool withoutAsking);
