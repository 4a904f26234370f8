#pragma once

#include "data/DeviceChoices.h"

struct BattleEntity;
struct CollectableLogData;
struct CollectablePropsConfig;
struct CollectablePropsData;
struct DragonDetail;
struct GameLevelConfig;
struct OpenQualityConfig;

// The main save of the offline game.
struct GameLocalData : DeviceChoices {
  float BattleSpeed = 1;
  int32_t UserId = 10001;
  std::string UserName = "?\?-????????";
  int32_t CurStage = 0, WorkingStaffCount = 0;
  Map<std::string, Ptr<CollectablePropsData>> CurrentCollectablePropsData = kEmpty;  // by slot id
  int32_t EggDungeonQuickIndex = 0;
  List<Ptr<CollectableLogData>> CollectableLogDatas = kEmpty;
  List<int32_t> InUseTalentIds = kEmpty;
  int32_t GetTalentTotalTimes = 0;  // draws since the last guaranteed talent
  List<Ptr<DragonDetail>> GenieDatas = kEmpty;
  std::string BattleGenieId;
  List<Ptr<DragonDetail>> GenieShopData = kEmpty;
  int32_t RefreshGenieTotalTimes = 0, CurTaskId = 10001, CurrentAdventureLevelId = 10001,
          CurDragonChestLevel = 1;
  FIELDS_OF(DeviceChoices, BattleSpeed, UserId, UserName, CurStage, WorkingStaffCount,
            CurrentCollectablePropsData, EggDungeonQuickIndex, CollectableLogDatas, InUseTalentIds,
            GetTalentTotalTimes, GenieDatas, BattleGenieId, GenieShopData, RefreshGenieTotalTimes,
            CurTaskId, CurrentAdventureLevelId, CurDragonChestLevel)

  // Always none: the level is the server's, and the device keeps no row for it.
  Ptr<GameLevelConfig> GetCurGameLevelConfig() const { return nullptr; }
  // The rows of the current and the next chest level.
  const Ptr<OpenQualityConfig>& GetCurOpenQuealityConfig() const;
  const Ptr<OpenQualityConfig>& GetNextOpenQuealityConfig() const;
  // The player's fighter for a battle on the device, and its power.
  Ptr<BattleEntity> BattleDragonEntity() const;
  int64_t GetTotalCE() const;
};

struct CollectablePropsData {
  std::string id;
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

  const Ptr<CollectablePropsConfig>& getConfig() const;
};

struct CollectableLogData {
  int32_t userId = 0, propsId = 0, level = 0;
  int64_t time = 0;
  FIELDS(userId, propsId, level, time)
};

struct TestCollectableUserData {
  int32_t UserId = 0;
  Map<int32_t, Ptr<::CollectablePropsData>> CollectablePropsData = kEmpty;  // by position
  FIELDS(UserId, CollectablePropsData)

  // Draws a new resource for each slot that nobody is collecting.
  void UpdateCollectablePropsDict();
};

struct CollectableDailyData {
  std::string Key;  // of its preference
  List<int32_t> nearbyUserIds = kEmpty;
  List<int32_t> restoreUser = kEmpty;  // refreshed in this quarter of the day
  FIELDS(Key, nearbyUserIds, restoreUser)

  const List<int32_t>& GetCollectableNearbyList();
  const List<int32_t>& UpdateCollectableNearbyList();
  // Returns a neighbour's bay, including the slots that the player is collecting.
  Ptr<TestCollectableUserData> GetCollectablePropsData(int32_t userId);
};

struct DailyValue {
  static constexpr int32_t MaxFatigueValue = 40;
  std::string Key;  // of its preference
  int32_t CurrentFatigue = 0, EggDungeonCount = 0, EggAdRefreshCount = 0, GenieAdRefreshCount = 0,
          GenieDungeonCount = 0;
  FIELDS(Key, CurrentFatigue, EggDungeonCount, EggAdRefreshCount, GenieAdRefreshCount,
         GenieDungeonCount)

  int32_t GetFatigueLevel() const;  // 0 to 3
  float GetSpeed() const;
  void AddFatigue(int32_t amount);
  void ReduceFatigue(int32_t amount);
};

struct MainMonster {
  int32_t Index = 0;
  int64_t Hp = 0, Attack = 0;
  FIELDS(Index, Hp, Attack)
};
