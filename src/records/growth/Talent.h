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

// A talent's skill rises with every fifth level.
constexpr int32_t kTalentLevelsPerSkillLevel = 5;
constexpr int64_t kFragmentsOfWholeTalent = 30;

// The next two read settings, and return 0 when the setting is missing.
// What a number of summons costs beside the feathers.
int64_t GemsForMissingFeathers(int32_t summons, int64_t feathers);
int32_t GetSummonsPerCycle();
// The chances of a summon by quality, in percent: of a few fragments, and of the whole fairy.
inline const List<float> kFragmentChances{40, 26, 14, 6}, kWholeChances{7, 4, 2.5f, 0.5f};
// The player's levels at which the seats for talents in battle open.
constexpr int32_t kTalentSeatLevels[] = {1, 43, 55};
// How many talents a player of that level can take into battle.
int32_t GetSeatCounet(int32_t playerLevel);
// One of the values of a talent's skill, at a skill level from 1.
float GetBattleEffect(const TalentConfig& row, size_t index, int32_t skillLevel);

struct Talent {
  List<int32_t> InBattleTalents;
  int32_t GetTalentTimes = 0;
  int32_t AdGetTimes = 0;  // draws by video that are used
  Map<int32_t, Ptr<TalentDetail>> AllTalents;
  List<Ptr<TalentCollection>> Collections;
  FIELDS(InBattleTalents, GetTalentTimes, AdGetTimes, AllTalents, Collections)

  int32_t GetLevel(int32_t id) const;  // 0 for a talent that isn't obtained
  bool IsInBattle(int32_t id) const;
  int32_t CountObtained() const;
  // Whether a seat is open to a player of that level, and a talent is free for it.
  bool CanFillSeat(int32_t playerLevel) const;
  int32_t CountAtLevel(const List<int32_t>& ids, int32_t leastLevel) const;
  // Returns whether every member has reached the collection's threshold.
  bool IsReady(const TalentCollection& collection) const;
  // Gives every talent and collection of the tables its entry, which a server may send only once
  // the player has obtained it.
  void AddMissing();
};

// Returns a talent as it is at that level.
Ptr<TalentDetail> MakeTalent(const Ptr<TalentConfig>& row, int32_t level);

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
  bool IsAtHighestLevel() const;
  List<TalentBonusData> GetBonus() const;  // one more with each of the first levels
};

struct TalentCollection {
  int32_t ConfigId = 0;
  List<int32_t> TalentIds;
  int32_t Level = 0;
  float BonusValue = 0;
  FIELDS(ConfigId, TalentIds, Level, BonusValue)
  int32_t RowId() const { return ConfigId; }

  const Ptr<TalentCollectionConfig>& GetConfig() const;
  // The level that the members need for the collection's next level; 999 at its top.
  int32_t GetThreshold() const;
};
