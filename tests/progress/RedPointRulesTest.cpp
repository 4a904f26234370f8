#include <fmt/format.h>

#include "data/DataManager.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/Routine.h"
#include "features/dungeons/lair/EggDungeonUIView.h"
#include "features/events/AdventureRankUIView.h"
#include "features/events/CheckInDots.h"
#include "features/runes/RuneDots.h"
#include "features/specialbox/SpecialboxDots.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonValley.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/growth/TalentTheater.h"
#include "tests/FakeVideos.h"
#include "tests/Fixture.h"

namespace {

using namespace GameEventDef;

// The logics with a bare player, no server, and only the tables that a test gives them.
struct RedPointRuleTest : CleanTest {
  static constexpr int32_t kDay = 24 * 3600;
  FakeVideos videos;

  static void Start(std::map<std::string, std::string> tables = {}) {
    ConfigManager::ReadText = [tables](const std::string& path) {
      for (auto& [name, rows] : tables)
        if (path.ends_with("/" + name + ".json")) return rows;
      return std::string("[]");
    };
    StartRedPointLogics();
    DataManager::Instance().Init(New<GamePlayerData>());
  }
  template <class Record>
  static void Fill(Ptr<Record>& record, const std::string& json) {
    Json::Read(json, record);
  }
  static void Open(Feature feature) {
    EditPlayer().SetUnlockStatus(feature, 2);
    Events.Raise(EventOf(EVENT_SYSTEM_UNLOCK, feature));
  }
  static void RunActivity(Activity activity) {
    Fill(EditState().Activities[activity], R"({"StartCountdown": -1, "EndCountdown": 60})");
  }
  static void CountKills(int32_t kills) {
    EditPlayer().Counter[TaskTypeEnum::KillMonsterTimes] = kills;
    Events.Raise(EVENT_COUNTER_UPDATE);
  }
  static void Wait(double seconds) {
    Time::Advance(seconds);
    Routines::Step();
    RedPointSystem::Instance().DoUpdate();
  }
  static int32_t Dot(const std::string& name) {
    return RedPointSystem::Instance().GetNode(name)->PointNum();
  }
  // A table with the task 1, which asks for five kills.
  static std::string KillTask(int32_t activityType) {
    return fmt::format(
        R"([{{"Id": 1, "ActivityType": {}, "TaskType": "KillMonsterTimes", "TaskRequestValue": 5}}])",
        activityType);
  }
};

TEST_F(RedPointRuleTest, TheBackpackShowsWhatCanBeUsedOrMerged) {
  Start({{"PropsConfig", R"([{"Id": 7, "UsageType": 3}, {"Id": 12, "UsageType": 5},
                             {"Id": 20, "UsageType": 4, "Merge": "7,5"}])"}});
  for (int32_t more : {0, 1}) {
    SetPropsCount(7, 4 + more);
    SetPropsCount(12, more);
    Events.Raise(EVNET_UPDATE_ASSETS);
    EXPECT_EQ(Dot("Backpack_Item"), more);
    EXPECT_EQ(Dot("Backpack_Systhesis"), more);
  }
}

TEST_F(RedPointRuleTest, TheRuneChestTakesItsPriceFromTheTable) {
  Start({{"GameGlobalConfig", fmt::format(R"([{{"Id": {}, "Value": "77:3"}}])",
                                          int32_t(GlobalSetting::RuneDrawPrice))}});
  Fill(EditPlayer().SymbolData, R"({"AdGetTimes": 1})");
  EditPlayer().SymbolAdTimes = 2;
  SetPropsCount(77, 3);
  EXPECT_EQ(Dot("RoleInfo_RuneGet"), 0);
  Open(Feature::Runes);
  EXPECT_EQ(Dot("RoleInfo_RuneGet"), 2);
  SetPropsCount(77, 2);
  EditPlayer().SymbolData->AdGetTimes = 2;
  Events.Raise(EVENT_SYMBOL_AD_UPDATE);
  EXPECT_EQ(Dot("RoleInfo_RuneGet"), 0);
}

TEST_F(RedPointRuleTest, AWornRuneRisesAndItsDotFollowsAfterAPause) {
  Start({{"SymbolConfig", R"([{"Id": 3, "Type": 2, "FragmentId": 30}])"},
         {"SymbolStarConfig",
          R"([{"Id": 1}, {"Id": 2, "MaxLevel": 9, "CostNum": 4}, {"Id": 3, "StageLevel": 2}])"},
         {"SymbolUpgradeConfig", R"([{"Id": 1, "PreviousGold": 5, "TotalGold": 15}])"}});
  Fill(EditPlayer().SymbolData, R"({"AllSymbols": {"3": {"Star": 1, "Level": 1}}})");
  SetPropsCount(Props::Gold, 10);
  Open(Feature::Runes);
  Wait(2);
  std::string levelUp = RuneStoneLogic::GetRuneStoneEquipLevelUpKey(3);
  EXPECT_EQ(Dot(levelUp), 0);
  EditPlayer().SymbolData->InBattleSymbolIds[2] = 3;
  Events.Raise(EVENT_SYMBOL_DATA_UPDATE);
  Wait(1);
  EXPECT_EQ(Dot(levelUp), 0);
  Wait(0.3);
  EXPECT_EQ(Dot(levelUp), 1);
  SetPropsCount(30, 4);
  EXPECT_EQ(Dot(RuneStoneLogic::GetRuneStoneEquipKey(3)), 2);
  EditPlayer().SymbolData->AllSymbols[3]->Star = 2;
  SetPropsCount(30, 5);
  EXPECT_EQ(Dot(RuneStoneLogic::GetRuneStoneEquipStarKey(3)), 0) << "at the last star";
}

TEST_F(RedPointRuleTest, RuneHolesOpenByLevelAndSuitsByStars) {
  Start({{"SymbolConfig", R"([{"Id": 3, "Type": 2, "InscriptNum": 2}])"},
         {"InscriptConfig", R"([{"Id": 8, "InlayType": 2}])"},
         {"SymbolSuitConfig", R"([{"Id": 1, "CollectionIds": "3", "MinStageLevels": "1,2"}])"}});
  Fill(EditPlayer().SymbolData, R"({"AllSymbols": {"3": {}}, "Inscripts": [{"ConfigId": 8}],
                                "Collections": [{"ConfigId": 1, "Level": 1}]})");
  Open(Feature::Runes);
  const struct {
    int32_t level, stars, holes, suits;
  } cases[] = {{24, 1, 0, 0}, {25, 1, 1, 0}, {50, 2, 2, 1}};
  for (auto& each : cases) {
    EditPlayer().SymbolData->AllSymbols[3]->Level = each.level;
    EditPlayer().SymbolData->AllSymbols[3]->Star = each.stars;
    Events.Raise(EVENT_SYMBOL_DATA_UPDATE);
    Wait(2);
    EXPECT_EQ(Dot(RuneStoneLogic::GetRuneStoneEquipKey(3)), each.holes);
    EXPECT_EQ(Dot("RoleInfo_RuneStone_Codex"), each.suits);
  }
  EditPlayer().SymbolData->Collections[0]->Level = 2;
  Events.Raise(EVENT_COLLECTION_DATA_UPDATE);
  Wait(2);
  EXPECT_EQ(Dot("RoleInfo_RuneStone_Codex"), 0) << "at the last level";
}

TEST_F(RedPointRuleTest, AFairyHasADotAsSoonAsItsFragmentsAreThere) {
  Start({{"TalentConfig", R"([{"Id": 3, "FragmentId": 30, "MaxLevel": 2}])"}});
  Fill(EditPlayer().Talent, R"({"AllTalents": {"3": {"ConfigId": 3, "UpgradeNeed": 5}}})");
  Open(Feature::Fairies);
  for (int32_t more : {0, 1}) {
    SetPropsCount(30, 4 + more);
    EXPECT_EQ(Dot("Territory_Genie_HOME_Upgrade"), more);
  }
}

TEST_F(RedPointRuleTest, AGiftHasADotWhileItCanBePaidForAndHasLevelsLeft) {
  Start({{"GiftedConfig",
          R"([{"Id": 1, "GiftedLevel": 1, "UpgradeCost": 2, "MaxLevel": 1, "CostMax": 9}])"}});
  Fill(EditPlayer().GiftedData, "{}");
  SetPropsCount(Props::TalentPage, 2);
  EXPECT_EQ(Dot("RoleInfo_Talent_Upgrade"), 0);
  Open(Feature::GiftedTalents);
  EXPECT_EQ(Dot("RoleInfo_Talent_Upgrade"), 1);
  SetPropsCount(Props::TalentPage, 1);
  EXPECT_EQ(Dot("RoleInfo_Talent_Upgrade"), 0);
  SetPropsCount(Props::TalentPage, 2);
  EXPECT_EQ(Dot("RoleInfo_Talent_Upgrade"), 1);
  // What a tier has taken may count levels or pages: it is full only at its limit.
  const struct {
    const char* tree;
    int32_t dot;
  } cases[] = {{R"({"CostCount": {"1": 8}})", 1},
               {R"({"CostCount": {"1": 9}})", 0},
               {R"({"AllGifted": {"1": {"Level": 1}}})", 0}};
  for (auto& each : cases) {
    Fill(EditPlayer().GiftedData, each.tree);
    Events.Raise(EVENT_ROLE_TALENT_RESET);
    EXPECT_EQ(Dot("RoleInfo_Talent_Upgrade"), each.dot) << each.tree;
  }
}

TEST_F(RedPointRuleTest, TheLairOffersItsFreeSweepAndTheNextStageAtItsLevel) {
  Start({{"EggDungeonConfig", R"([{"Id": 1}, {"Id": 2, "UnlockLevel": 30}])"}});
  EditPlayer().GameData->DungeonChallengeId = 1;
  EditPlayer().GameData->Level = 29;
  Open(Feature::DevilLair);
  EXPECT_EQ(Dot("Fuben_DragonKing_Free"), 1);
  EXPECT_EQ(Dot("Fuben_DragonKing_Fight"), 0);
  Fill(EditPlayer().DailyData, R"({"DungeonDailyData": {"ResDungeonSweepTimes": 1}})");
  EditPlayer().GameData->Level = 30;
  Events.Raise(EVENT_MONSTER_KING_TIME_UPDATE);
  EXPECT_EQ(Dot("Fuben_DragonKing_Free"), 0);
  EXPECT_EQ(Dot("Fuben_DragonKing_Fight"), 1);
  EditPlayer().GameData->DungeonChallengeId = 2;
  Events.Raise(EVENT_MONSTER_KING_TIME_UPDATE);
  EXPECT_EQ(Dot("Fuben_DragonKing_Fight"), 0);
}

TEST_F(RedPointRuleTest, TheSpecialBossCallsFromItsFirstSecondUntilItsEnd) {
  Start();
  const struct {
    int32_t start, end, tries, dot;
  } cases[] = {{0, 1, 1, 1}, {1, 9, 1, 0}, {-9, 1, 1, 1}, {-9, 0, 1, 0}, {0, 9, 0, 0}};
  for (auto& each : cases) {
    int64_t now = Time::UnixSeconds();
    EditState().specialBossData =
        New<SpecialBossData>(now + each.start, now + each.end, each.tries);
    Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
    EXPECT_EQ(Dot("CallSpecialBoss"), each.dot) << each.start << " to " << each.end;
  }

  int64_t now = Time::UnixSeconds();
  EditState().specialBossData = New<SpecialBossData>(now + 5, now + 15, 1);
  for (int32_t dot : {0, 1, 0}) {
    Wait(0);
    EXPECT_EQ(Dot("CallSpecialBoss"), dot);
    Time::Advance(10);
  }
}

TEST_F(RedPointRuleTest, AFirstPackPaysOnEachOfTheTwoDaysAfterItWasBought) {
  Start({{"RechargeConfig", R"([{"Id": 201}])"}});
  auto pack = EditPlayer().FirstPack[201] = New<FirstPackData>(Time::UnixSeconds());
  for (bool* isTaken : {&pack->Receive, &pack->ReceiveDay3}) {
    Wait(2);
    EXPECT_EQ(Dot("FirstRecharge"), 0);
    Wait(kDay);
    EXPECT_EQ(Dot("FirstRecharge"), 1);
    *isTaken = true;
  }
}

TEST_F(RedPointRuleTest, APillarCountsFromItsRoundAndOnlyItsRecordPutsTheDotOut) {
  Start({{"CycleActivityConfig",
          R"([{"Id": 1, "Type": 2, "TaskType": "KillMonsterTimes", "Value": 5}])"}});
  Fill(EditPlayer().CycleActivityData, R"({"Type": 2, "RemainTime": 60, "CounterStart": 10})");
  CountKills(14);
  EXPECT_EQ(Dot("PillarsClimb"), 0);
  CountKills(15);
  EditPlayer().CycleActivityData->RewardStatus[1] = true;
  CountKills(16);
  EXPECT_EQ(Dot("PillarsClimb"), 1);
  Events.Raise(EVENT_POLLARS_CLIMB_DATA_REFRESH);
  EXPECT_EQ(Dot("PillarsClimb"), 0);
}

TEST_F(RedPointRuleTest, ABoxTaskWaitsForItsDayAndEndsWithItsClaim) {
  Start({{"ActivityTaskConfig", KillTask(102)}});
  auto boxes = EditState().specialboxData = New<SpecialboxData>();
  boxes->StartTime = Time::UnixSeconds() - kDay;
  CountKills(5);
  EXPECT_EQ(Dot("SpecialboxTask"), 0);
  Wait(kDay);
  Events.Raise(EVENT_NEW_DAY);
  Wait(6);
  EXPECT_EQ(Dot(SpecialboxLogic::GetSpecialboxTaskByDay(2)), 1);
  RunActivity(Activity::SpecialBox);
  Events.Raise(EVENT_SPECIALBOX_GET_RESULT);
  EXPECT_EQ(Dot("Specialbox_Free"), 2);
  boxes->TaskedList = {1};
  Events.Raise(EVENT_SPECIALBOX_TASK_REVICE);
  EXPECT_EQ(Dot("SpecialboxTask"), 0);
  CountKills(6);
  EXPECT_EQ(Dot("SpecialboxTask"), 0);
}

TEST_F(RedPointRuleTest, TheRankRaceCountsTasksOnlyFromItsLevelOn) {
  Start({{"ActivityTaskConfig", KillTask(0)}});
  RunActivity(Activity::RankRace);
  EditState().Activities[Activity::RankRace]->LimitLevel = 9;
  CountKills(5);
  Ptr<AdventureLevelActivityRankData> race;
  Fill(race, R"({"RemainingTime": 60, "Task": [{"Id": 1}]})");
  Events.Raise(EVENT_OPENSERVER_RANK_DATA_REFRESH, race);
  EXPECT_EQ(Dot("OpenServer_Rank"), 0);
  EditPlayer().GameData->Level = 9;
  Events.Raise(EVENT_ADVANCED_LEVEL_CHANGE);
  EXPECT_EQ(Dot("OpenServer_Rank"), 1);
}

TEST_F(RedPointRuleTest, TheTheaterOffersItsFreePackAndFinishedTasks) {
  Start({{"ActivityTaskConfig", KillTask(0)}});
  RunActivity(Activity::Theater);
  Fill(EditPlayer().talentTheaterData,
       R"({"PackList": [{"Id": 1101}], "Task": [{"Id": 1, "StartCounter": 3}]})");
  Events.Raise(EVENT_GENIE_THREATER_DATA_REFRESH);
  CountKills(7);
  EXPECT_EQ(Dot("OpenServer_Genie_Pack"), 1);
  EXPECT_EQ(Dot("OpenServer_Genie_Task"), 0);
  EditState().ShowPurchaseEntrance = false;
  CountKills(8);
  EXPECT_EQ(Dot("OpenServer_Genie_Pack"), 0);
  EXPECT_EQ(Dot("OpenServer_Genie_Task"), 1);
}

TEST_F(RedPointRuleTest, FreeDragonsCallOnlyWhoHasOneInBattle) {
  Start();
  Open(Feature::Dragons);
  EditPlayer().DragonAdTimes = 2;
  auto countAfterVideo = [](int32_t deployed, int32_t videos) {
    Fill(EditPlayer().DragonData,
         fmt::format(
             R"({{"Dragons": [{{"Id": "4"}}], "InBattleDragonId": {}, "AdRefreshTimes": {}}})",
             deployed, videos));
    Events.Raise(EVENT_DRAGON_MAIN_WATCH_AD);
    return Dot("Territory_Dragon_Catch_AD");
  };
  EXPECT_EQ(countAfterVideo(0, 1), 0);
  EXPECT_EQ(countAfterVideo(4, 1), 1);
  EXPECT_EQ(countAfterVideo(4, 2), 0);
}

TEST_F(RedPointRuleTest, TheValleyAsksForAnIdleDragonAndTellsItsTasksApart) {
  Start({{"ActivityTaskConfig", KillTask(3)}});
  RunActivity(Activity::SecondValley);
  CountKills(1);  // before the valley's data have come
  Fill(EditPlayer().DragonData, R"({"Dragons": [{"Id": "4"}]})");
  Fill(EditPlayer().dragonExploringData, R"({"Task": [{"Id": 1}], "PackList": [{"Id": 3001}],
      "DragonMap": {"1": [{"UnLock": true, "DragonId": 4}, {"UnLock": true}]}})");
  Events.Raise(EVENT_DRAGONEXPLORING_DATA);
  EXPECT_EQ(Dot("OpenServer_Dragon_Place"), 0);
  EXPECT_EQ(Dot("OpenServer_Dragon_Pack"), 1);
  EditPlayer().DragonData->Dragons.push_back(New<DragonDetail>("5"));
  CountKills(5);
  EXPECT_EQ(Dot("OpenServer_Dragon_Place"), 1);
  EXPECT_EQ(Dot("OpenServer_Dragon_Task_Collection"), 1);
  EXPECT_EQ(Dot("OpenServer_Dragon_Task_Activity"), 0);
}

TEST_F(RedPointRuleTest, DotsOfAnEventGoOutWithIt) {
  Start();
  auto& schedule = EditState().Activities;
  Fill(EditPlayer().Talent, R"({"AllTalents": {"10001": {"Level": 1}}})");
  Fill(EditPlayer().talentTheaterData, "{}");
  for (auto event : {EVENT_ACTIVITY_DATA_REFRESH, EVENT_ACTIVITY_ENTRANCE_UPDATE}) {
    for (Activity each : {Activity::Trial, Activity::CheckIn, Activity::RankRace,
                          Activity::FirstValley, Activity::WishTree, Activity::Theater})
      RunActivity(each);
    EditPlayer().GameData->Level = 0;
    Events.Raise(EVENT_GAME_LEVEL);
    SetPropsCount(Props::WishToken, 10);
    SetPropsCount(Props::TheatreTicket, 1);
    Events.Raise(EVENT_GENIE_THREATER_DATA_REFRESH);
    EXPECT_EQ(Dot("OpenServer_7DayCheckIn"), 1);
    EXPECT_EQ(Dot("OpenServer_Dragon"), 2);
    EXPECT_EQ(Dot("OpenServer_Genie"), 1);
    for (auto point : {RedPointConst::OpenServer_HOLIDAY_TRAIL_TASK,
                       RedPointConst::OpenServer_Rank_Task, RedPointConst::OpenServer_Dragon_Pack})
      RedPointSystem::Instance().SetRedPointNum(point, 1);
    for (auto& [id, activity] : schedule) activity->EndCountdown = 0;
    Events.Raise(event);
    EXPECT_EQ(Dot("OpenServer"), 0);
    SetPropsCount(Props::WishToken, 0);
    SetPropsCount(Props::TheatreTicket, 0);
  }
}

TEST_F(RedPointRuleTest, NoReminderLeadsToARewardThatIsShutWithoutPurchases) {
  Start();
  auto& store = EditState();
  for (bool canPurchase : {false, true}) {
    store.ShowPurchaseEntrance = canPurchase;
    for (auto point :
         {RedPointConst::OpenServer_RECHARGE_DAY_Finish, RedPointConst::OpenServer_Genie_Recharge})
      store.Reminded(int32_t(point));
    EXPECT_EQ(Dot("OpenServer"), canPurchase ? 2 : 0);
  }
  store.Reminded(int32_t(RedPointConst::EMAIL));
  EXPECT_EQ(Dot("EMAIL"), 1);
}

TEST_F(RedPointRuleTest, ACheckInIsDueForAnyMissedDayOfTheFirstSeven) {
  EXPECT_FALSE(IsCheckInDue({"0,1,2,3", "3"}));
  EXPECT_TRUE(IsCheckInDue({"0,1,3", "3"}));
  EXPECT_TRUE(IsCheckInDue({"", "0"}));
  EXPECT_FALSE(IsCheckInDue({"0,1,2,3,4,5,6", "9"}));
}

}  // namespace
