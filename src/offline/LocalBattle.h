/*
 * Declares the bonus sums, the talent collections that add to them, and a ranking list with its
 * users. Collections and rankings keep plain values in FIELDS and hold pointers to related records
 * beside them, which are looked up again when needed.
 */
#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct TalentCollectionConfig;

// Records for battles that are simulated on the device.

// Sums of bonuses, in the order of BonusTypeEnum.
struct BonusAttributeData {
  float Attack = 0, Hp = 0, Defense = 0, Speed = 0, Crit = 0, Combo = 0, Counter = 0, Stun = 0,
        SuckBlood = 0, Miss = 0, AntCrit = 0, AntCombo = 0, AntCounter = 0, AntStun = 0,
        AntSuckBlood = 0, AntMiss = 0, IncreaseHeal = 0, IncreaseCritDamage = 0,
        ReduceCritDamage = 0, FinalIncreaseDamage = 0, FinalReduceDamage = 0, IncreaseSprite = 0,
        ReduceSprite = 0;
  // AddUpBonus picks a field by its position here and writes to it as a float. A new bonus must
  // therefore be a float and stand at the same position as its value in BonusTypeEnum.
  FIELDS(Attack, Hp, Defense, Speed, Crit, Combo, Counter, Stun, SuckBlood, Miss, AntCrit, AntCombo,
         AntCounter, AntStun, AntSuckBlood, AntMiss, IncreaseHeal, IncreaseCritDamage,
         ReduceCritDamage, FinalIncreaseDamage, FinalReduceDamage, IncreaseSprite, ReduceSprite)

  void AddUpBonus(BonusTypeEnum type, float value);
};

struct TalentCollectionData {
  int32_t configId = 0, level = 0;
  FIELDS(configId, level)

  Ptr<TalentCollectionConfig> config;

  static Ptr<TalentCollectionData> GetData(int32_t collectionId);
  void Save() const;
  const Ptr<TalentCollectionConfig>& getConfig();
  float GetBonusValue();
  void AddUpBonus(BonusAttributeData& sum);
};

struct PvPUser {
  int32_t userId = 0, score = 0;
  std::string name;
  int32_t dragonId = 0, level = 0;
  FIELDS(userId, score, name, dragonId, level)
};

struct PvPRankData1 {
  List<Ptr<PvPUser>> rankList = kEmpty, challengeList;
  // This is the place after the 200 opponents that Init makes.
  int32_t currentRank = 201;
  FIELDS(rankList, challengeList, currentRank)

  Ptr<PvPUser> currentUser;

  void Init();  // makes the opponents
  Ptr<PvPUser> GetCurrentUserData();
};
