#pragma once

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct BattleAttributeData;
struct CollectableDailyData;
struct DailyValue;
struct GameLocalData;
struct PvPRankData;
struct PvPUser;
struct TestCollectableUserData;

// What the client itself remembers on this device. Records are changed first and saved then.
class LocalDataManager : public Singleton<LocalDataManager> {
 public:
  Ptr<GameLocalData> LocalData;
  bool isSelectHaiwanAutoRefresh = false;  // the bays to snatch from change without asking

  // Once. Without a save everything on the device belongs to another version, and goes.
  void Init();
  void SaveGameLocalData();
  int32_t UpdateNextTask();

  // Of today; the day begins at five in the morning.
  Ptr<DailyValue> GetDailyValue();
  void SaveDailyValue(const DailyValue& value);
  // Of this quarter of the day.
  Ptr<CollectableDailyData> GetCollectableDailyData();
  void SaveCollectableDailyData(const CollectableDailyData& data);

  // None when never saved.
  Ptr<TestCollectableUserData> GetTestUser(int32_t userId);
  void SaveTestUser(const Ptr<TestCollectableUserData>& user);

  Ptr<PvPRankData> GetPvPRankData();
  void SavePvPRankData();
  // Of a local opponent, stronger with each level.
  Ptr<BattleAttributeData> GetBattleAttributeData(const PvPUser& user);

 private:
  friend class Singleton<LocalDataManager>;
  LocalDataManager() = default;

  Ptr<DailyValue> dailyValue;
  Ptr<CollectableDailyData> collectableDailyData;
  Map<int32_t, Ptr<TestCollectableUserData>> testUsers;
  Ptr<PvPRankData> pvpRankData;
};
