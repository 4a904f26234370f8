#pragma once

#include <array>

#include "engine/base/Reflect.h"

struct AssertUpdate;
struct FairyDetail;
struct GoddessConfig;
struct GoddessDungeonConfig;

struct FairyData {
  int32_t TravelCount = 0, MaxTravel = 0;  // world tours
  int64_t AddRemainTime = 0;               // until the next tour is added
  Map<int32_t, Ptr<FairyDetail>> Fairies;
  Map<std::string, float> Bonus;  // by bonus name
  std::string Level;
  FIELDS(TravelCount, MaxTravel, AddRemainTime, Fairies, Bonus, Level)

  // A goddess without an entry is locked.
  Ptr<FairyDetail> DetailOf(int32_t goddessId) const;
  // Her next date. There is none after the last one, or without an entry.
  Ptr<GoddessDungeonConfig> GetGoddessDungeonConfig(int32_t goddessId) const;

  bool IsEnergyReturning() const { return AddRemainTime > 0 && TravelCount < MaxTravel; }
  // Adds a point when the time is up. Only the server starts the next period.
  void CountDownOneSecond();
};

struct FairyDetail {
  int32_t ConfigId = 0, Level = 0, Exp = 0, MaxExp = 0, TalentType1 = 0, TalentType2 = 0;
  float TalentValue1 = 0, TalentValue2 = 0;
  int32_t ChallengeIndex = 0;
  bool IsUnlock = false;   // collected
  bool CanUnlock = false;  // the condition is met
  int32_t UnlockTargetValue = 0;
  int64_t AddRemainTime = 0;
  FIELDS(ConfigId, Level, Exp, MaxExp, TalentType1, TalentType2, TalentValue1, TalentValue2,
         ChallengeIndex, IsUnlock, CanUnlock, UnlockTargetValue, AddRemainTime)

  bool IsReadyFor(const GoddessDungeonConfig& date, int32_t playerLevel) const;
};

struct FairyTravelResult {
  int32_t TargetId = 0;
  List<Ptr<AssertUpdate>> Assets;
  int64_t AddRemainTime = 0;  // until the next tour is added
  FIELDS(TargetId, Assets, AddRemainTime)
};

// The rules of the goddesses' table, which screens, red points and the local server share.
namespace Goddesses {

// Among a tour's finds, an id up to this is a goddess who was met, and the count is her favour.
constexpr int32_t kLastGoddessId = 10000;

// Keys of FairyData::Bonus, by attribute type. The first four attributes are flat, and each has a
// percentage besides.
constexpr std::array<const char*, 24> kBonusKeys{"Attack",
                                                 "Hp",
                                                 "Defense",
                                                 "Speed",
                                                 "Crit",
                                                 "Combo",
                                                 "Counter",
                                                 "Stun",
                                                 "SuckBlood",
                                                 "Miss",
                                                 "AntCrit",
                                                 "AntCombo",
                                                 "AntCounter",
                                                 "AntStun",
                                                 "AntSuckBlood",
                                                 "AntMiss",
                                                 "IncreaseHeal",
                                                 "IncreaseCritDamage",
                                                 "ReduceCritDamage",
                                                 "FinalIncreaseDamage",
                                                 "FinalReduceDamage",
                                                 "IncreaseSprite",
                                                 "ReduceSprite",
                                                 "ReduceHeal"};
constexpr std::array<const char*, 4> kPercentBonusKeys{"AttackBonus", "HpBonus", "DefenseBonus",
                                                       "SpeedBonus"};
constexpr int32_t kFlatAttributes = int32_t(kPercentBonusKeys.size());

// What it takes to win a goddess.
struct UnlockNeed {
  static constexpr int32_t kFree = 1, kItem = 7;  // other kinds count some progress
  int32_t kind = 0;
  int32_t value = 0;  // the item, or the progress
  int64_t count = 0;  // of the item
  int32_t goal = 1;   // for UnlockTargetValue; 1 where the value is an id

  explicit UnlockNeed(const GoddessConfig& row);
  // A server may tell it by the flag or by the progress.
  bool IsMetBy(const FairyDetail& goddess) const {
    return kind == kFree || goddess.CanUnlock || goddess.UnlockTargetValue >= goal;
  }
};

struct FightTalent {
  static constexpr int32_t kLastAttribute = 100;  // higher types have a text of their own
  int32_t type = 0;
  float base = 0, step = 0;

  explicit FightTalent(const List<std::string>& cells);
  float At(int32_t stage) const { return base + step * float(stage); }
};

// The favour stage that she is working towards, or the last one.
int32_t ShownStage(const GoddessConfig& row, int32_t level);
// The last stage that she has reached, but at least 0.
int32_t ReachedStage(const GoddessConfig& row, int32_t level);

}  // namespace Goddesses
