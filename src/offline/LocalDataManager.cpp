/*
 * Loads, caches and saves the records of the offline game as preferences. Init must run first,
 * because the other functions and the two hooks use LocalData without a check. Records that belong
 * to a period carry their key, which both tells when the cached one is out of date and names the
 * place to save it. Users, rankings and opponents' attributes are read on first request.
 */
#include "offline/LocalDataManager.h"

#include <fmt/format.h>

#include "data/Hooks.h"
#include "data/LocalSave.h"
#include "engine/base/Calendar.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "offline/LocalBattle.h"
#include "offline/LocalData.h"
#include "records/Battle.h"
#include "records/growth/Dragon.h"
#include "records/modes/Arena.h"

namespace {

constexpr const char* kKey = "GameLocalData_1.0.0";
constexpr const char* kPvPRankKey = "PvPRankData";
constexpr int64_t kHour = 3600, kDayBegins = 5;

std::string DayKey(const char* name, DateTime day) {
  return fmt::format("{}_{}_{}_{}", name, day.Year(), day.Month(), day.Day());
}

// Returns the record with that key: the cached one, else the saved one, else a new one.
template <class T>
const Ptr<T>& LoadOrCreate(Ptr<T>& record, const std::string& key) {
  // When the period changes, the key differs and the next call replaces the cached record. A
  // caller that still holds the old one saves it under its old key.
  if (record && record->Key == key) return record;
  record = LocalSave::Load<T>(key);
  if (!record) record = New<T>();
  // A new record has an empty key, and the Save functions rely on this field.
  record->Key = key;
  return record;
}

std::string UserKey(int32_t userId) { return fmt::format("TestUser_{}", userId); }

// The hooks look up LocalData at the time of the call, so they can be registered before Init.
const OnHook findChoices(DataHooks::FindDeviceChoices, []() -> DeviceChoices* {
  return &*LocalDataManager::Instance().LocalData;
});
const OnHook saveChoices(DataHooks::SaveDeviceChoices,
                         [] { LocalDataManager::Instance().SaveGameLocalData(); });

}  // namespace

void LocalDataManager::Init() {
  if (LocalData) return;
  // Only an empty text clears the preferences. If there is a text but Load returns null, a new
  // main save is made and the other preferences stay.
  if (Preferences::GetText(kKey).empty()) Preferences::DeleteAll();
  LocalData = LocalSave::Load<GameLocalData>(kKey);
  if (!LocalData) {
    LocalData = New<GameLocalData>();
    SaveGameLocalData();
  }
  // A save with no adventure level gets the default of a fresh record, 10001.
  if (LocalData->CurrentAdventureLevelId == 0)
    LocalData->CurrentAdventureLevelId = GameLocalData().CurrentAdventureLevelId;
}
void LocalDataManager::SaveGameLocalData() { LocalSave::Save(kKey, *LocalData); }

int32_t LocalDataManager::UpdateNextTask() {
  ++LocalData->CurTaskId;
  SaveGameLocalData();
  return LocalData->CurTaskId;
}

Ptr<DailyValue> LocalDataManager::GetDailyValue() {
  // Five hours are taken off before the date is read, so 04:59 still belongs to the previous day
  // and 05:00 starts the new one.
  return LoadOrCreate(dailyValue,
                      DayKey("DailyValue", {Calendar::Now().seconds - kDayBegins * kHour}));
}
void LocalDataManager::SaveDailyValue(const DailyValue& value) {
  LocalSave::Save(value.Key, value);
}

Ptr<CollectableDailyData> LocalDataManager::GetCollectableDailyData() {
  // The key contains the hour at which the current quarter of the day ends.
  DateTime now = Calendar::Now();
  // Hour 14 gives (2 + 1) * 6 = 18, and hour 20 gives 24, which wraps to 0. The four results
  // differ, so the quarters of one date never share a key.
  int32_t end = (now.Hour() / 6 + 1) * 6 % 24;
  return LoadOrCreate(collectableDailyData,
                      fmt::format("{}_{}", DayKey("CollectableDailyData", now), end));
}
void LocalDataManager::SaveCollectableDailyData(const CollectableDailyData& data) {
  LocalSave::Save(data.Key, data);
}

Ptr<TestCollectableUserData> LocalDataManager::GetTestUser(int32_t userId) {
  if (auto* user = testUsers.Find(userId)) return *user;
  auto user = LocalSave::Load<TestCollectableUserData>(UserKey(userId));
  // A user who was not found is not cached, so the next call looks in the save again.
  if (user) testUsers[userId] = user;
  return user;
}
void LocalDataManager::SaveTestUser(const Ptr<TestCollectableUserData>& user) {
  testUsers[user->UserId] = user;
  LocalSave::Save(UserKey(user->UserId), *user);
}
void LocalDataManager::SaveTestUser(int32_t userId) {
  if (auto user = GetTestUser(userId)) SaveTestUser(user);
}

Ptr<PvPRankData> LocalDataManager::GetPvPRankData() {
  if (!pvpRankData) pvpRankData = LocalSave::Load<PvPRankData>(kPvPRankKey);
  if (!pvpRankData) {
    pvpRankData = New<PvPRankData>();
    SavePvPRankData();
  }
  return pvpRankData;
}
// The list must have been fetched with GetPvPRankData before, as the pointer is not checked here.
void LocalDataManager::SavePvPRankData() { LocalSave::Save(kPvPRankKey, *pvpRankData); }

Ptr<BattleAttributeData> LocalDataManager::GetBattleAttributeData(const PvPUser& user) {
  auto key = fmt::format("BattleAttributeData_{}", user.userId);
  // The key holds only the user id, so the first call settles the numbers and later ones return
  // them again.
  if (auto saved = LocalSave::Load<BattleAttributeData>(key)) return saved;
  auto made = New<BattleAttributeData>();
  // Level 1 has the first value of each formula. Level 11 has 2810 + 436 * 10 = 7170 hp and a
  // combo rate of 0.06 + 0.003 * 10 = 0.09.
  int32_t above = user.level - 1;
  auto rate = [above](float first, float add) { return first + add * float(above); };
  made->hp = 2810 + 436 * above;
  made->defense = 390 + 12 * above;
  made->attack = 480 + 58 * above;
  made->speed = 140 + 6 * above;
  made->crit = made->counter = made->miss = made->suckBlood = rate(0, 0.001f);
  made->combo = rate(0.06f, 0.003f);
  made->stun = rate(0.05f, 0.001f);
  made->antCrit = made->antStun = made->antCounter = made->antSuckBlood = rate(0, 0.00075f);
  made->antCombo = made->antMiss = rate(0, 0.0015f);
  made->magicCircleIndex = Random::Range(0, 7);
  LocalSave::Save(key, *made);
  return made;
}
