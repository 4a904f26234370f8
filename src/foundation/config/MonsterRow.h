#pragma once

#include "foundation/config/BaseConfig.h"

// A level's monster. The tables of all fights against a single monster have these columns.
struct MonsterRow : BaseConfig {
  std::string MonsterName, MonsterPrefab, MonsterSkeleton;
  int64_t Attack = 0, Hp = 0, Defense = 0, Speed = 0;
  float Stun = 0, Crit = 0, Combo = 0, Miss = 0, Counter = 0, SuckBlood = 0, AntStun = 0,
        AntCrit = 0, AntCombo = 0, AntMiss = 0, AntCounter = 0, AntSuckBlood = 0;
  List<int32_t> BattleTalents;
  List<int32_t> TalentLevels;  // parallel to BattleTalents
  List<int32_t> BattleDragon;
  List<int32_t> DragonLevels;  // parallel to BattleDragon
  FIELDS_OF(BaseConfig, MonsterName, MonsterPrefab, MonsterSkeleton, Attack, Hp, Defense, Speed,
            Stun, Crit, Combo, Miss, Counter, SuckBlood, AntStun, AntCrit, AntCombo, AntMiss,
            AntCounter, AntSuckBlood, BattleTalents, TalentLevels, BattleDragon, DragonLevels)

  // The name of the monster's highest rate or resistance; none when two are highest.
  std::string GetMaxAttribute() const;
  std::string GetMaxAttributeAnt() const;
};
