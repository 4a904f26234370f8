/*
 * Holds the records of the locally kept game: progress, talents, bonuses, ranking, collectables
 * and daily counts. A record's FIELDS names the members that reflection sees, and LocalSave is
 * given such records whole. Members declared after FIELDS, such as config rows and currentUser,
 * stay outside it and are found again from ids. A new member that is to be kept therefore has to
 * be added to FIELDS as well as to the struct.
 */
#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct CollectableLogData;
struct CollectablePropsData;
struct DragonDetail;
struct OpenQualityConfig;
struct TalentCollectionConfig;
struct TalentConfig;

// The player's own progress. Its lists and maps start as kEmpty, which means present without
// entries, unlike a list set to nullptr.
struct GameLocalData {
  float BattleSpeed = 1;
  int32_t UserId = 10001;
  std::string UserName = "?\?-????????";
  int32_t CurStage = 0;
  List<int32_t> UnlockDragonIds = kEmpty;
  // In BattlePreviewDragonId, 0 stands for no choice, and the fighter then gets the default body.
  int32_t BattlePreviewDragonId = 0, HomePreviewDragonId = 0, SelectPreviewDragonId = 0,
          WorkingStaffCount = 0;
  Map<std::string, Ptr<CollectablePropsData>> CurrentCollectablePropsData = kEmpty;  // by slot id
  int32_t EggDungeonQuickIndex = 0;
  int64_t CollectableRefreshEndTime = 0;  // seconds; until then the snatch list can't be refreshed
  List<Ptr<CollectableLogData>> CollectableLogDatas = kEmpty;
  // Handed to DataHooks::AttachBattleHandlers when the fighter is built.
  List<int32_t> InUseTalentIds = kEmpty;
  int32_t GetTalentTotalTimes = 0;  // draws since the last guaranteed talent
  List<Ptr<DragonDetail>> GenieDatas = kEmpty;
  // Matched against DragonDetail::Id in GenieDatas to find the genie that joins the fighter.
  std::string BattleGenieId;
  List<Ptr<DragonDetail>> GenieShopData = kEmpty;
  int32_t RefreshGenieTotalTimes = 0, CurTaskId = 10001, CurrentAdventureLevelId = 10001,
          CurDragonChestLevel = 0;
  // The two rows below are left out, as CurDragonChestLevel is enough to tell which they are.
  FIELDS(BattleSpeed, UserId, UserName, CurStage, UnlockDragonIds, BattlePreviewDragonId,
         HomePreviewDragonId, SelectPreviewDragonId, WorkingStaffCount, CurrentCollectablePropsData,
         EggDungeonQuickIndex, CollectableRefreshEndTime, CollectableLogDatas, InUseTalentIds,
         GetTalentTotalTimes, GenieDatas, BattleGenieId, GenieShopData, RefreshGenieTotalTimes,
         CurTaskId, CurrentAdventureLevelId, CurDragonChestLevel)

  // Rows of this and the next chest level.
  Ptr<OpenQualityConfig> CurOpenQuealityConfig, NextOpenQuealityConfig;
};

struct TalentData {
  struct TalentBonusData {
    BonusTypeEnum type = {};
    float value = 0;
    std::string name;  // localized
    FIELDS(type, value, name)
  };
  int32_t configId = 0, level = 0, fragmentsToGet = 0;
  FIELDS(configId, level, fragmentsToGet)

  Ptr<TalentConfig> config;
};

// Level 0 gives no bonus. Level 1 gives the row's PermanentBonusInit, and each further level adds
// PermanentBonusAdd. Each collection is saved on its own, under a key that ends in its configId.
struct TalentCollectionData {
  int32_t configId = 0, level = 0;
  FIELDS(configId, level)

  Ptr<TalentCollectionConfig> config;
};

// The first four are rates, so 0.1 in Attack raises attack by a tenth. AddUpBonus picks a field by
// the number of its BonusTypeEnum, so FIELDS must keep the enum's order and the members must stay
// floats; swapping two names would send the bonuses of one to the other.
struct BonusAttributeData {
  float Attack = 0, Hp = 0, Defense = 0, Speed = 0, Crit = 0, Combo = 0, Counter = 0, Stun = 0,
        SuckBlood = 0, Miss = 0, AntCrit = 0, AntCombo = 0, AntCounter = 0, AntStun = 0,
        AntSuckBlood = 0, AntMiss = 0, IncreaseHeal = 0, IncreaseCritDamage = 0,
        ReduceCritDamage = 0, FinalIncreaseDamage = 0, FinalReduceDamage = 0, IncreaseSprite = 0,
        ReduceSprite = 0;
  FIELDS(Attack, Hp, Defense, Speed, Crit, Combo, Counter, Stun, SuckBlood, Miss, AntCrit, AntCombo,
         AntCounter, AntStun, AntSuckBlood, AntMiss, IncreaseHeal, IncreaseCritDamage,
         ReduceCritDamage, FinalIncreaseDamage, FinalReduceDamage, IncreaseSprite, ReduceSprite)
};

// PvPRankData1::Init passes its values in the order of these members, so moving one would shift
// them.
struct PvPUser {
  int32_t userId = 0, score = 0;
  std::string name;
  int32_t dragonId = 0, level = 0;
  FIELDS(userId, score, name, dragonId, level)
};

struct PvPRankData1 {
  List<Ptr<PvPUser>> rankList = kEmpty, challengeList;
  // Counted from 1. The initial value fits a list of 200 others with the player at its end.
  int32_t currentRank = 201;
  FIELDS(rankList, challengeList, currentRank)

  Ptr<PvPUser> currentUser;
};

struct CollectablePropsData {
  std::string id;
  // The left and the right side each have a user, a staff count and a speed, while progress and
  // times exist once for both.
  int32_t index = 0, ownerId = 0, configId = 0, leftUserId = 0, leftStaffCount = 0;
  float leftSpeed = 0;
  int32_t rightUserId = 0, rightStaffCount = 0;
  float rightSpeed = 0, progress = 0;
  int64_t startTime = 0;
  int32_t needTime = 0;
  float tempProgress = 0;
  bool isFinish = false;
  FIELDS(id, index, ownerId, configId, leftUserId, leftStaffCount, leftSpeed, rightUserId,
         rightStaffCount, rightSpeed, progress, startTime, needTime, tempProgress, isFinish)
};

struct CollectableLogData {
  int32_t userId = 0, propsId = 0, level = 0;
  int64_t time = 0;
  FIELDS(userId, propsId, level, time)
};

struct TestCollectableUserData {
  int32_t UserId = 0;
  // The leading :: names the type, which has the same name as this member.
  Map<int32_t, Ptr<::CollectablePropsData>> CollectablePropsData = kEmpty;  // by position
  FIELDS(UserId, CollectablePropsData)
};

struct CollectableDailyData {
  std::string Key;  // of its preference
  List<int32_t> nearbyUserIds = kEmpty;
  List<int32_t> restoreUser = kEmpty;  // refreshed in this quarter of the day
  FIELDS(Key, nearbyUserIds, restoreUser)
};

struct DailyValue {
  std::string Key;  // of its preference
  int32_t CurrentFatigue = 0, EggDungeonCount = 0, EggAdRefreshCount = 0, GenieAdRefreshCount = 0,
          GenieDungeonCount = 0;
  FIELDS(Key, CurrentFatigue, EggDungeonCount, EggAdRefreshCount, GenieAdRefreshCount,
         GenieDungeonCount)
};

// Hp and Attack have 64 bits, so they can pass the limit of 2147483647 that holds for Index.
struct MainMonster {
  int32_t Index = 0;
  int64_t Hp = 0, Attack = 0;
  FIELDS(Index, Hp, Attack)
};
