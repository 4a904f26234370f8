#pragma once

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct BattleAttributeData;
struct CollectableDailyData;
struct DailyValue;
struct GameLocalData;
struct PvPRankData;
struct PvPUser;
struct TalentCollectionData;
struct LocalTalentData;
struct TestCollectableUserData;

// The saves of the offline game. Change a record, then call its Save function.
class LocalDataManager : public Singleton<LocalDataManager> {
 public:
  Ptr<GameLocalData> LocalData;
  // The saves of local talents and their collections that were read so far, by row id.
  Map<int32_t, Ptr<LocalTalentData>> talents;
  Map<int32_t, Ptr<TalentCollectionData>> talentCollections;

  // Loads the main save, once. If there is none, all preferences are deleted, because they belong
  // to another version of the game.
  void Init();
  void SaveGameLocalData();
  int32_t UpdateNextTask();

  // Returns today's record. The day begins at five in the morning.
  Ptr<DailyValue> GetDailyValue();
  void SaveDailyValue(const DailyValue& value);
  // Returns the record of the current six hours.
  Ptr<CollectableDailyData> GetCollectableDailyData();
  void SaveCollectableDailyData(const CollectableDailyData& data);

  // Returns null for a user who was never saved.
  Ptr<TestCollectableUserData> GetTestUser(int32_t userId);
  void SaveTestUser(const Ptr<TestCollectableUserData>& user);
  void SaveTestUser(int32_t userId);  // if there is one

  Ptr<PvPRankData> GetPvPRankData();
  void SavePvPRankData();
  // Returns the attributes of an opponent in a local battle, which grow with the level.
  Ptr<BattleAttributeData> GetBattleAttributeData(const PvPUser& user);

 private:
  friend class Singleton<LocalDataManager>;
  LocalDataManager() = default;

  Ptr<DailyValue> dailyValue;
  Ptr<CollectableDailyData> collectableDailyData;
  Map<int32_t, Ptr<TestCollectableUserData>> testUsers;
  Ptr<PvPRankData> pvpRankData;
};
