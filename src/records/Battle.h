#pragma once

#include "engine/base/Reflect.h"
#include "records/growth/Dragon.h"

struct BattleAttributeData;
struct BattleDetail;
struct BattleRound;
struct BattleTalentData;
struct EntityStatus;
struct GenieBattleHandler;
struct RoundDetail;
struct TalentBattleEffectBaseHandler;

// One fighter. Playback reads only its body, its name and the two flags that change its bars; the
// rest is for computing fights.
struct BattleEntity {
  int64_t hp = 0, attack = 0, defense = 0, speed = 0;
  float crit = 0, combo = 0, stun = 0, counter = 0, miss = 0, suckBlood = 0;
  bool isStun = false, isPoison = false;
  int64_t totalDamage = 0;  // dealt
  int32_t id = 0;           // side id
  std::string bodyPrefab, name, bodySkeleton;
  bool isBattleForDamage = false;  // only absorbs damage and shows no health bar
  Ptr<BattleAttributeData> attributeData;
  int32_t magicCircleIndex = -1;  // -1 for none
  Ptr<DragonDetail> genie;
  bool symbolActive = false;
  FIELDS(hp, attack, defense, speed, crit, combo, stun, counter, miss, suckBlood, isStun, isPoison,
         totalDamage, id, bodyPrefab, name, bodySkeleton, isBattleForDamage, attributeData,
         magicCircleIndex, genie, symbolActive)

  List<Ptr<TalentBattleEffectBaseHandler>> talentHandlers = kEmpty;
  Ptr<GenieBattleHandler> genieBattleHandler;

  // Takes the values in play from `attributeData`.
  void Init();
  // The fighter's rates less the opponent's resistances, never below 0.
  float critValue(const BattleEntity& target) const;
  float comboValue(const BattleEntity& target) const;
  float stunValue(const BattleEntity& target) const;
  float counterValue(const BattleEntity& target) const;
  float missValue(const BattleEntity& target) const;
  float suckBloodValue(const BattleEntity& target) const;
};

struct BattleData {
  int32_t MaxRound = 0;
  int64_t LeftMaxHp = 0, RightMaxHp = 0, LeftTotalDamage = 0;
  int64_t HistoryDamage = 0;        // the player's best so far
  int32_t LeftId = 0, RightId = 0;  // side ids, as in BattleDetail::SelfId
  List<Ptr<BattleRound>> BattleRounds;
  Map<int32_t, int32_t> Rewards, ChapterRewards;                  // counts by item id
  List<int64_t> DamageSize;                                       // thresholds of the reward levels
  int32_t LeftMagicCircleIndex = -1, RightMagicCircleIndex = -1;  // -1 for none
  List<int32_t> RightTalentLevels = kEmpty;  // parallel to the right side's talents
  std::string levelName;
  Ptr<BattleEntity> left, right;              // looks, filled by whoever shows the fight
  float leftScale = 1, rightScale = 1;        // -1 turns the body round
  Map<int32_t, List<int32_t>> ActiveTalents;  // talent ids by side id
  Map<int32_t, List<int32_t>> Dragons;  // by side id: the own dragon, then the co-operating one
  List<int32_t> MonsterIds;             // guild boss: monsters in the order of the fight
  int64_t StartMonsterHp = 0;           // guild boss
  bool IsWin = false;                   // the left side won
  bool LeftSymbolActive = false, RightSymbolActive = false;  // runes fight, so energy bars show
  std::string winId;                                         // role id, where one is named
  FIELDS(MaxRound, LeftMaxHp, RightMaxHp, LeftTotalDamage, HistoryDamage, LeftId, RightId,
         BattleRounds, Rewards, ChapterRewards, DamageSize, LeftMagicCircleIndex,
         RightMagicCircleIndex, RightTalentLevels, levelName, left, right, leftScale, rightScale,
         ActiveTalents, Dragons, MonsterIds, StartMonsterHp, IsWin, LeftSymbolActive,
         RightSymbolActive, winId)

  List<int32_t> LeftTalentLevels = kEmpty;  // known only after Invert

  // Swaps the sides. The looks and the verdict stay; the caller sets them for the new viewer.
  void Invert();
};

struct BattleRound {
  int32_t Round = 0;
  Ptr<EntityStatus> LeftStatus, RightStatus;  // at its start
  Map<int32_t, Ptr<EntityStatus>> initStatus;
  List<Ptr<RoundDetail>> Details;  // none: the round is skipped
  FIELDS(Round, LeftStatus, RightStatus, initStatus, Details)

  void Invert();
};

struct RoundDetail {
  int32_t Id = 0;
  List<Ptr<BattleDetail>> Details;
  FIELDS(Id, Details)
};

struct EntityStatus {
  int32_t id = 0;
  int64_t Hp = 0;
  bool IsStun = false, IsPoison = false, IsBurn = false, IsFrozen = false;
  FIELDS(id, Hp, IsStun, IsPoison, IsBurn, IsFrozen)
};

struct BattleDetail {
  int32_t SelfId = 0;  // the acting side
  Ptr<BattleTalentData> Talent;
  int32_t GenieId = 0;                 // the companion that acts, or 0
  int32_t TargetId = 0;                // the side that is hit, if it could be either
  int32_t SymbolId = 0, GiftedId = 0;  // the rune or the gifted talent that acts, or 0
  int64_t Damage = 0;                  // to the target
  int64_t HealthRecovery = 0;          // of the acting side; below 0 it hurts itself
  bool IsPoison = false, IsCrit = false, IsMiss = false, IsStun = false, IsCounter = false,
       IsCombo = false;
  bool IsLog = false;  // only a line for the log
  std::string Log;
  bool NextMonster = false;  // the monster is gone and the next one enters
  int32_t MonsterIndex = 0;  // the one that died, from 0
  bool IsDeath = false;      // of the target
  int32_t Energy = 0;        // not 0: only the acting side's rune energy changes, by this
  bool IsBurn = false, IsFrozen = false;
  bool IsCoopDragon = false;  // GenieId is the co-operating dragon
  bool EnergyAttack = false;  // the rune spends its energy
  FIELDS(SelfId, Talent, GenieId, TargetId, SymbolId, GiftedId, Damage, HealthRecovery, IsPoison,
         IsCrit, IsMiss, IsStun, IsCounter, IsCombo, IsLog, Log, NextMonster, MonsterIndex, IsDeath,
         Energy, IsBurn, IsFrozen, IsCoopDragon, EnergyAttack)

  int32_t round = 0;

  void Invert() {}  // an action names its sides by id
};

struct BattleTalentData {
  int32_t talentId = 0;
  bool isLasting = false;
  int32_t effectLayerCount = 0;  // shown from 1
  std::string effectPrefabName;
  float effectDuration = 0;  // seconds
  FIELDS(talentId, isLasting, effectLayerCount, effectPrefabName, effectDuration)
};

struct BattleAttributeData {
  int64_t hp = 0, defense = 0, attack = 0, speed = 0;
  float crit = 0, combo = 0, stun = 0, counter = 0, miss = 0, suckBlood = 0, antCrit = 0,
        antCombo = 0, antStun = 0, antCounter = 0, antMiss = 0, antSuckBlood = 0;
  int32_t atkMode = 0;
  float scale = 1;
  int32_t magicCircleIndex = 0;
  float IncreaseHeal = 0, IncreaseCritDamage = 0, ReduceCritDamage = 0, FinalIncreaseDamage = 0,
        FinalReduceDamage = 0, IncreaseSprite = 0, ReduceSprite = 0;
  FIELDS(hp, defense, attack, speed, crit, combo, stun, counter, miss, suckBlood, antCrit, antCombo,
         antStun, antCounter, antMiss, antSuckBlood, atkMode, scale, magicCircleIndex, IncreaseHeal,
         IncreaseCritDamage, ReduceCritDamage, FinalIncreaseDamage, FinalReduceDamage,
         IncreaseSprite, ReduceSprite)
};

struct BattleReward {
  int32_t itemId = 0;
  std::string itemIcon, itemBg;
  int64_t itemCount = 0;
  std::string name;       // localized
  std::string extraIcon;  // in the corner
  std::string nameColor;
  FIELDS(itemId, itemIcon, itemBg, itemCount, name, extraIcon, nameColor)
};
