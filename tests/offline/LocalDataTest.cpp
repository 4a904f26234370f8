/*
 * Checks what the local save keeps from one run to the next and the rules of the records in it.
 * Run stands for a restart: it disposes of the manager, flushes and reopens the preferences in a
 * temporary folder, and loads again. Anything read after it therefore comes from storage, not from
 * objects of the run before. The later tests set the clock or build records directly to check day
 * limits, fatigue, arena opponents and dragon previews.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Calendar.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "offline/LocalBattle.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalTalentData.h"
#include "records/Battle.h"
#include "records/modes/Arena.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;

// Must match the key the manager uses, or the tests that plant a save under it would test nothing.
constexpr const char* kMainSave = "GameLocalData_1.0.0";

struct LocalDataTest : CleanTest {
  std::string folder = TempFolder();

  LocalDataTest() { Preferences::Open(folder); }
  // The program starts again and finds what the last run has saved.
  LocalDataManager& Run() {
    LocalDataManager::Instance().Dispose();
    // What is still in memory has to reach the folder before it is opened again.
    Preferences::Flush();
    Preferences::Open(folder);
    LocalDataManager::Instance().Init();
    return LocalDataManager::Instance();
  }
  static void SetClock(int32_t day, int32_t hour, int32_t minute) {
    constexpr int64_t kMarch = 1709251200;  // 2024-03-01
    int64_t wanted = kMarch + ((day - 1) * 24 + hour) * 3600 + minute * 60;
    // Turns a wanted local time into Unix time by taking off the zone's offset. Two hours east,
    // 12:00 reads as 14:00 local, and 2 * 12 - 14 gives 10:00 UTC, which shows as 12:00 there. The
    // offset must be the same at both moments.
    Time::SetUnixMilliseconds((2 * wanted - Calendar::Local(wanted).seconds) * 1000);
  }
};

TEST_F(LocalDataTest, EachRunReadsWhatTheLastOneSaved) {
  Preferences::SetText("of another version", "x");
  auto& first = Run();
  EXPECT_FALSE(Preferences::Has("of another version"));
  EXPECT_EQ(first.UpdateNextTask(), 10002);
  // Fatigue stops at 40, so adding 50 is read back as 40.
  first.GetDailyValue()->AddFatigue(50);
  first.SaveTestUser(New<TestCollectableUserData>(20001));
  // Changes the record already held by the manager; the save by id below is what stores this
  // change.
  first.GetTestUser(20001)->CollectablePropsData[2] = New<CollectablePropsData>();
  first.SaveTestUser(20001);
  // No record exists for this id, so saving it must not create one.
  first.SaveTestUser(20002);
  first.GetPvPRankData()->RankPoint = 7;
  first.SavePvPRankData();
  Preferences::SetText("setting", "on");

  auto& second = Run();
  EXPECT_EQ(second.LocalData->CurTaskId, 10002);
  EXPECT_EQ(second.GetDailyValue()->CurrentFatigue, 40);
  EXPECT_TRUE(second.GetTestUser(20001)->CollectablePropsData.Get(2));
  EXPECT_FALSE(second.GetTestUser(20002));
  EXPECT_EQ(second.GetPvPRankData()->RankPoint, 7);
}

TEST_F(LocalDataTest, ANewRunKeepsOnlyTheSavedLevelsOfTalents) {
  Run();
  auto talent = LocalTalentData::GetTalentData(10001);
  auto collection = TalentCollectionData::GetData(10001);
  talent->level = collection->level = 2;
  talent->Save();
  collection->Save();
  // Left unsaved on purpose: the same run still sees 3, the next one falls back to the stored 2.
  talent->level = collection->level = 3;
  EXPECT_EQ(LocalTalentData::GetTalentData(10001)->level, 3);

  Run();
  EXPECT_EQ(LocalTalentData::GetTalentData(10001)->level, 2);
  EXPECT_EQ(TalentCollectionData::GetData(10001)->level, 2);
}

TEST_F(LocalDataTest, ADamagedSaveIsKeptAsideAndCostsNothingElse) {
  ExpectError("can't be read");
  Run();
  Preferences::SetText("setting", "on");
  // The first text is cut off; the second is valid JSON but an array, not an object. Both must
  // lead to a new save, and the copy set aside is the latest damaged text.
  for (const char* damaged : {"{\"CurTaskId\": 10", "[1,2]"}) {
    Preferences::SetText(kMainSave, damaged);
    EXPECT_EQ(Run().LocalData->CurTaskId, 10001);
    EXPECT_EQ(Preferences::GetText("setting"), "on");
    EXPECT_EQ(Preferences::GetText(std::string(kMainSave) + "_damaged"), damaged);
  }
}

TEST_F(LocalDataTest, ASavedLevelOfZeroIsTheFirstLevel) {
  Run();
  Preferences::SetText(kMainSave, R"({"CurrentAdventureLevelId": 0})");
  EXPECT_EQ(Run().LocalData->CurrentAdventureLevelId, 10001);
}

TEST_F(LocalDataTest, DaysBeginAtFiveAndQuartersAreNamedAfterTheirEnd) {
  auto& saves = Run();
  // The clock is set before the getter runs, because the getter picks its record by the current
  // time.
  auto key = [&saves](auto get, int32_t day, int32_t hour, int32_t minute) {
    SetClock(day, hour, minute);
    return (saves.*get)()->Key;
  };
  // One minute before five still belongs to the 8th.
  EXPECT_EQ(key(&LocalDataManager::GetDailyValue, 9, 4, 59), "DailyValue_2024_3_8");
  EXPECT_EQ(key(&LocalDataManager::GetDailyValue, 9, 5, 0), "DailyValue_2024_3_9");

  auto quarter = &LocalDataManager::GetCollectableDailyData;
  // The quarter from 18:00 ends at midnight and is named 0, but keeps the date of its evening.
  // Quarters ignore the five o'clock start of a day: 0:30 already counts for the 10th.
  EXPECT_EQ(key(quarter, 9, 23, 30), "CollectableDailyData_2024_3_9_0");
  EXPECT_THAT(key(quarter, 10, 0, 30), EndsWith("_10_6"));
  EXPECT_THAT(key(quarter, 10, 6, 0), EndsWith("_10_12"));
  EXPECT_THAT(key(quarter, 10, 12, 0), EndsWith("_10_18"));
  EXPECT_THAT(key(quarter, 10, 18, 0), EndsWith("_10_0"));
}

TEST_F(LocalDataTest, FatigueSlowsDownInSteps) {
  DailyValue day;
  std::vector<float> speeds;
  // The values sit on both sides of the steps at 7 and 25, and 40 is the most fatigue a day can
  // hold.
  for (int32_t fatigue : {6, 7, 15, 24, 25, 40}) {
    day.CurrentFatigue = fatigue;
    speeds.push_back(day.GetSpeed());
  }
  EXPECT_THAT(speeds, ElementsAre(2, 1, 0.5f, 0.5f, 0.01f, 0.01f));
}

TEST_F(LocalDataTest, OpponentsWeakenWithTheirPlaceAndKeepTheirStrength) {
  auto& saves = Run();
  PvPRankData1 arena;
  arena.Init();
  ASSERT_EQ(arena.rankList.size(), 201);
  auto &first = *arena.rankList[0], &last = *arena.rankList[199];
  EXPECT_EQ(first.score, 3000);
  // Ten points less for each place: 3000 - 199 * 10 = 1010.
  EXPECT_EQ(last.score, 1010);
  auto weakest = saves.GetBattleAttributeData(last);
  EXPECT_EQ(weakest->hp, 2810);
  EXPECT_EQ(weakest->combo, 0.06f);
  EXPECT_GT(saves.GetBattleAttributeData(first)->hp, weakest->hp);
  // The attributes were fixed when first asked for, so a later change of level must not alter
  // them.
  last.level = 100;
  EXPECT_EQ(saves.GetBattleAttributeData(last)->hp, 2810);
}

TEST_F(LocalDataTest, TheFirstDragonUnlockedIsShownEverywhere) {
  GameLocalData data;
  int raised = 0;
  auto handle = Events.Register(GameEventDef::EVENT_BATTLE_PREVIEW_CHANGE, [&] { ++raised; });
  EXPECT_TRUE(data.UnlockDragon(10003));
  EXPECT_TRUE(data.UnlockDragon(10004));
  EXPECT_FALSE(data.UnlockDragon(10003));
  handle.Unregister();
  // Only the first unlock raises the event and sets the previews; a second dragon leaves them
  // alone, and a repeated one is refused.
  EXPECT_EQ(raised, 1);
  EXPECT_EQ(data.BattlePreviewDragonId, 10003);
  EXPECT_EQ(data.SelectPreviewDragonId, 10003);
}

}  // namespace
