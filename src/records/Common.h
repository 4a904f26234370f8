#pragma once

#include "engine/base/Reflect.h"

struct AssertUpdate {
  int32_t Id = 0;  // prop id
  int64_t Count = 0;
  FIELDS(Id, Count)
};

struct ExpUpdate {
  int32_t Exp = 0, Level = 0;
  FIELDS(Exp, Level)
};

struct AttributeInfo {
  int64_t Hp = 0, Defense = 0, Attack = 0, Speed = 0;
  float Crit = 0, Combo = 0, Counter = 0, Stun = 0, SuckBlood = 0, Miss = 0;  // rates
  // Resistances to the rates above.
  float AntCrit = 0, AntCombo = 0, AntCounter = 0, AntStun = 0, AntSuckBlood = 0, AntMiss = 0;
  float IncreaseHeal = 0, IncreaseCritDamage = 0, ReduceCritDamage = 0, FinalIncreaseDamage = 0,
        FinalReduceDamage = 0, IncreaseSprite = 0, ReduceSprite = 0, ReduceHeal = 0, FightAttr = 0,
        AntAttr = 0;
  int64_t BattleValue = 0;
  float HpBonus = 0, DefenseBonus = 0, AttackBonus = 0, SpeedBonus = 0;
  FIELDS(Hp, Defense, Attack, Speed, Crit, Combo, Counter, Stun, SuckBlood, Miss, AntCrit, AntCombo,
         AntCounter, AntStun, AntSuckBlood, AntMiss, IncreaseHeal, IncreaseCritDamage,
         ReduceCritDamage, FinalIncreaseDamage, FinalReduceDamage, IncreaseSprite, ReduceSprite,
         ReduceHeal, FightAttr, AntAttr, BattleValue, HpBonus, DefenseBonus, AttackBonus,
         SpeedBonus)
};

struct GameTask {
  int32_t TaskId = 0, CurrentValue = 0, TaskRequestValue = 0;
  List<int32_t> PropsIds;  // rewards, parallel to PropsCount
  List<int32_t> PropsCount;
  bool IsDone = false;
  FIELDS(TaskId, CurrentValue, TaskRequestValue, PropsIds, PropsCount, IsDone)
};

struct LevelBaseAttribute {
  int32_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0, BaseSpeed = 0;
  FIELDS(BaseHp, BaseAttack, BaseDefense, BaseSpeed)
};
