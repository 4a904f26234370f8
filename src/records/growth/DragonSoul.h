#pragma once

#include "engine/base/Reflect.h"
#include "records/QualityChances.h"

struct DragonQualityConfig;
struct DragonSoulAttributeData;
struct DragonSoulAttributeInfo;
struct DragonSoulConfig;
struct DragonSoulItemData;
struct DragonSoulSkillConfig;
struct DragonSoulSkillData;
struct DragonSoulUpgradeCostData;

struct DragonSoulData {
  std::string RoleId;
  int32_t Level = 0;
  int64_t TotalExp = 0;  // within the level
  int32_t Arousal = 0;
  Ptr<DragonSoulUpgradeCostData> Props;  // cost of the next level
  List<Ptr<::DragonSoulSkillData>> DragonSoulSkillData;
  List<Ptr<DragonSoulItemData>> Parts;         // worn
  Ptr<DragonSoulItemData> Temp;                // just built and not yet decided on
  Ptr<DragonSoulAttributeInfo> AttributeInfo;  // sum of the worn parts
  FIELDS(RoleId, Level, TotalExp, Arousal, Props, DragonSoulSkillData, Parts, Temp, AttributeInfo)

  // Returns none also for the empty record that a server may send in place of none.
  Ptr<DragonSoulItemData> PendingPart() const;
  int32_t SkillLevel(int32_t skillId) const;  // how many worn parts carry the skill
  // Puts the pending part into its slot, in place of the one that is worn there.
  void WearPendingPart();
  // Counts the skills of the worn parts anew, in the order in which they first appear.
  void RefreshSkillData();
};

// The chances of a newly built part.
QualityChances SoulChancesAt(int64_t arousal);

struct DragonSoulUpgradeCostData {
  int32_t Id = 0, Count = 0;
  FIELDS(Id, Count)
};

struct DragonSoulItemData {
  int32_t SoulLevel = 0;  // forge level that built it
  int32_t Type = 0;       // slot
  int32_t ConfigId = 0, Level = 0;
  int32_t Quality = 0;  // from 1
  int64_t BattleValue = 0;
  List<Ptr<DragonSoulAttributeData>> Attribute;
  int32_t SkillId = 0;  // 0 for none
  FIELDS(SoulLevel, Type, ConfigId, Level, Quality, BattleValue, Attribute, SkillId)

  Ptr<DragonQualityConfig> qualityConfig;
  Ptr<DragonSoulConfig> Config;
  Ptr<DragonSoulSkillConfig> dragonSoulSkillConfig;
  const Ptr<DragonQualityConfig>& GetQualityConfig();
  const Ptr<DragonSoulConfig>& GetConfig();
  const Ptr<DragonSoulSkillConfig>& GetDragonSoulSkillConfig();
  std::string GetIcon();
};

struct DragonSoulAttributeData {
  // Types below the first rate are plain numbers; rates and resistances are fractions.
  static constexpr int32_t kFirstRate = 4, kFirstResistance = 10, kTypeCount = 16;

  int32_t AType = 0;  // a BonusTypeEnum
  float Value = 0;
  FIELDS(AType, Value)
};

struct DragonSoulSkillData {
  int32_t SkillId = 0, Level = 0;
  FIELDS(SkillId, Level)
  int32_t RowId() const { return SkillId; }
};

struct DragonSoulAttributeInfo {
  float Hp = 0, Defense = 0, Attack = 0, Speed = 0, Crit = 0, Combo = 0, Stun = 0, Counter = 0,
        Miss = 0, SuckBlood = 0, AntCrit = 0, AntCombo = 0, AntStun = 0, AntCounter = 0,
        AntMiss = 0, AntSuckBlood = 0, IncreaseHeal = 0, ReduceHeal = 0, IncreaseCritDamage = 0,
        ReduceCritDamage = 0, FinalIncreaseDamage = 0, FinalReduceDamage = 0, IncreaseSprite = 0,
        ReduceSprite = 0, HpBonus = 0, DefenseBonus = 0, AttackBonus = 0, SpeedBonus = 0;
  FIELDS(Hp, Defense, Attack, Speed, Crit, Combo, Stun, Counter, Miss, SuckBlood, AntCrit, AntCombo,
         AntStun, AntCounter, AntMiss, AntSuckBlood, IncreaseHeal, ReduceHeal, IncreaseCritDamage,
         ReduceCritDamage, FinalIncreaseDamage, FinalReduceDamage, IncreaseSprite, ReduceSprite,
         HpBonus, DefenseBonus, AttackBonus, SpeedBonus)

  float& OfType(int32_t type);  // one of the first sixteen of BonusTypeEnum
};

struct DragonSoulResult {
  bool IsReplace = false;
  int64_t Recycle = 0;  // paid for the replaced part
  FIELDS(IsReplace, Recycle)
};
