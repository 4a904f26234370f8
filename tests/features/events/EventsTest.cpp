/*
 * Checks the events from both ends: Ask and ServeFor put commands to the sandbox server and read
 * its refusals or replies, while the Play scripts open the windows and look for what the player
 * sees. The scripts also move the calendar with week and skip, since check-ins, seasons, pillars
 * and daily bonuses begin and end by the date. Server() and PlayerOnServer() change the server's
 * player and Client() the client's, so a test has to set the side that the code under test reads.
 */
#include <algorithm>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/base/Calendar.h"
#include "features/events/EventTaskList.h"
#include "features/events/LimitedTimeBonusUIView.h"
#include "features/events/NewbieActivityTabView.h"
#include "features/eventwidgets/ActivityLockBtn.h"
#include "field/hud/HudPopups.h"
#include "foundation/BuildSettings.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "sandbox/Player.h"
#include "sandbox/world/Progress.h"
#include "tests/Asking.h"
#include "tests/Serving.h"
#include "ui/AudioManager.h"

namespace {

using testing::ElementsAre;

// Ask returns the server's message, which is empty when the command was carried out.
struct EventsTest : Asking<VeteranTest> {};

TEST(EventTasks, EachKindOfTaskHasItsRule) {
  GamePlayerData player;
  ASSERT_TRUE(Json::Read(R"({
    "GameData": {"AdventureLevelId": 21, "BuildingDeviceLevel": 4,
                 "Equipments": {"1": {"Quality": 2}, "2": {"Quality": 3}, "3": {"Quality": 5}}},
    "UpgradeTask": {"LevelTaskId": 7}, "DungeonTowerLevelId": 15, "Counter": {"1": 17}})",
                         player));
  using enum TaskTypeEnum;
  // Progress is what has been reached and what is needed. A MainStage task is done at LevelTaskId
  // itself, here 7, but the adventure and dungeon levels stored are those still being played, so
  // 21 and 15 don't count as cleared. These three kinds give 0 or 1 of 1.
  const struct {
    TaskTypeEnum type;
    int32_t needed;
    EventTaskProgress progress;
  } cases[] = {{MainStage, 7, {1, 1}},           {MainStage, 8, {0, 1}},
               {AdventureLevel, 20, {1, 1}},     {AdventureLevel, 21, {0, 1}},
               {DungeonLevel, 14, {1, 1}},       {DungeonLevel, 15, {0, 1}},
               {BuildEquipmentLevel, 6, {4, 6}}, {QualityEquipmentCount, 4, {2, 4}},
               {PvPTimes, 10, {12, 10}},         {SailTimes, 3, {0, 3}}};
  for (auto& each : cases) {
    ActivityTaskConfig row;
    row.TaskType = each.type;
    row.TaskRequestValue = each.needed;
    // The least quality that counts: of the pieces with 2, 3 and 5 two pass, hence {2, 4}.
    row.TaskExtra = 3;
    // The 5 is the count at which the task began. PvPTimes gives 17 - 5 = 12, which isn't capped
    // at 10, and SailTimes, which has no count, gives 0 and not -5.
    EXPECT_EQ(ProgressOfEventTask(row, 5, player), each.progress)
        << int(each.type) << " " << each.needed;
  }
}

TEST_F(EventsTest, ATaskThatWasClaimedStaysClaimedWhenItsConditionIsGone) {
  constexpr int32_t kKills = 300101, kPieces = 300119, kTower = 300120;
  Client().DungeonTowerLevelId = 10001;
  // Starting from the present count leaves this task unfinished, whatever the veteran has defeated
  // before.
  int32_t kills = Client().Counter.Get(TaskTypeEnum::KillMonsterTimes);
  auto rows = RowsOfEventTasks({New<SevenDayActivityTaskItemData>(kTower, 0, true),
                                New<SevenDayActivityTaskItemData>(kKills, kills),
                                New<SevenDayActivityTaskItemData>(kPieces)});
  std::vector<std::string> titles;
  for (auto& row : rows) titles.push_back(row.title);
  ASSERT_THAT(titles, ElementsAre("Wear 6 pieces, Rare or better", "Defeat 30 monsters",
                                  "Clear level 1-5 of the Lava Abyss"));
  EXPECT_EQ(rows[2].state, TaskRow::State::Claimed);
}

TEST_F(EventsTest, TheCheckInStopsAtItsLastDayAndEndsTheDayAfterTheLastClaim) {
  Play("week 1");
  EXPECT_EQ(Ask(Commands::Get7thgetDay, 1), "This day hasn't come yet");
  Play("skip 9d");
  // Days count from 0, so 7 would be an eighth day, which nine days of waiting don't bring. Day 6
  // is left unclaimed below for the window, where it is DayView7.
  EXPECT_EQ(Ask(Commands::Get7thgetDay, 7), "This day hasn't come yet");
  for (int32_t day = 0; day < 6; ++day) EXPECT_EQ(Ask(Commands::Get7thgetDay, day), "");
  EXPECT_EQ(Ask(Commands::Get7thgetDay, 0), "This day has been claimed");
  Play("open SevenDaysCheckinUIContext\nalways tap DayView7/ClaimBtn\nuntil DayView7/ClaimBtn");
  Play("gone DayView7/ClaimBtn 60");
  EXPECT_EQ(Settings().SevenDaySigninDay, Calendar::Now().Day());
  // The finished check-in is still answered for on the day of its last claim and refused from the
  // next day on, until week 1 brings a new one.
  EXPECT_EQ(Ask(Commands::Get7thStatus), "");
  EXPECT_FALSE(ActivityManager::Instance().HasCheckIn());
  Play("open ActivityMainUIContext\nuntil \"Completed\"\nskip 1d\nuntil \"Completed\" 10");
  EXPECT_NE(Ask(Commands::Get7thStatus), "");
  Play("week 1\ngone \"Completed\"\nwait 10\ngone \"Completed\" 0");
  EXPECT_TRUE(ActivityManager::Instance().HasCheckIn());
}

TEST_F(EventsTest, ACheckInThatBeganLateHasSevenDaysAndIsFollowedByTheNext) {
  auto status = [this] { return ServeFor(PlayerOnServer(), "Get7thStatus"); };
  int32_t& level = Server().GameData->Level;
  level = 5;
  Play("week 1\nskip 25d");
  level = 6;
  // The reply holds an empty message and the current day. The 25 days spent at level 5 don't
  // count, so the check-in stands at day 0 when level 6 is reached.
  EXPECT_EQ(status(), R"(["","0"])");
  Play("skip 6d");
  EXPECT_EQ(status(), R"(["","6"])");
  for (int32_t day = 0; day < 7; ++day) EXPECT_EQ(Ask(Commands::Get7thgetDay, day), "");
  Play("skip 1d");
  EXPECT_EQ(status(), R"(["","0"])");
}

TEST_F(EventsTest, ACheckInThatWasRefusedByAFaultIsBackWithTheNextAnswer) {
  // The refusal is set before the week begins, so the window first shows the check-in as
  // completed. Once the server answers again, a tap brings the days back.
  Play("wait 1\nserver refuse Get7thStatus\nweek 1\nopen ActivityMainUIContext");
  Play("until \"Completed\" 5\nserver clear\nwait 0.4\ntap \"Completed\"");
  Play("until DayView1/ClaimBtn 5\ngone \"Completed\" 0");
}

TEST_F(EventsTest, TheMainScreenBringsUpACheckInThatIsDue) {
  Play("wait 1\nweek 1");
  EditSettings().FirstPackDay = Calendar::Now().Day();
  Node::Make("Popups")->Add<Hud::HudPopups>();
  Play("until DayView1/ClaimBtn 2");
}

TEST_F(EventsTest, AFinishedCheckInAsksForARatingAndHasNoDot) {
  BuildSettings.storeUrl = "https://store.example/vale";
  Play("wait 1\nset IsNewSernerOpenDay 1");
  auto& points = RedPointSystem::Instance();
  // Raised by hand first, so that the 0 below proves that the window cleared the dot.
  points.SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 1);
  Play("open SevenDaysCheckinUIContext\nuntil PlayerRatingUIView 2");
  EXPECT_EQ(points.GetNode("OpenServer_7DayCheckIn")->PointNum(), 0);
}

TEST_F(EventsTest, TheServerKeepsTheRulesOfTheTrialAndTheBonus) {
  EXPECT_EQ(Ask(Commands::GetServerOpenTrialTaskReward), "This event isn't running");
  EXPECT_EQ(Ask(Commands::GetDailyBenefit, 1101), "It isn't the time for this bonus");
  Play("week 1\nskip 2h");
  EXPECT_EQ(Ask(Commands::GetDailyBenefit, 1101), "");
  EXPECT_EQ(Ask(Commands::GetDailyBenefit, 1101), "This bonus has been claimed today");
  EXPECT_EQ(Ask(Commands::GetTrialTargetReward), "No target has been reached");
  // Four may be had in a season, and five are refused as a whole, since the four asked for below
  // still go through. Each brings 5 feathers, 20 in all.
  EXPECT_EQ(Ask(Commands::GetServerOpenTrialExchange, 30012, 5), "Sold out");
  EXPECT_EQ(Ask(Commands::GetServerOpenTrialExchange, 30012, -1), "Invalid count");
  EXPECT_EQ(Ask(Commands::BuyServerOpenTrialGiftPack, 1301, 1), "No such pack");
  // Four weeks on, the next season has its own limits and tasks, so the same steps succeed again.
  for (int season = 0; season < 2; ++season) {
    int64_t feathers = PlayerOnServer().Count(Props::Feather);
    EXPECT_EQ(Ask(Commands::GetServerOpenTrialExchange, 30012, 4), "");
    EXPECT_EQ(PlayerOnServer().Count(Props::Feather), feathers + 20);
    EXPECT_EQ(Ask(Commands::BuyServerOpenTrialGiftPack, 901, 1), "");
    EXPECT_EQ(Ask(Commands::BuyServerOpenTrialGiftPack, 901, 1), "Sold out");
    EXPECT_EQ(Ask(Commands::GetServerOpenTrialTaskReward), "");
    EXPECT_EQ(Ask(Commands::GetServerOpenTrialTaskReward), "No task is finished");
    Play("skip 4w");
  }
}

TEST_F(EventsTest, APillarEndsWithItsLastRound) {
  EXPECT_EQ(Ask(Commands::GetCycleActivityReward, 104), "This stage hasn't been reached");
  EXPECT_EQ(Ask(Commands::GetCycleActivityReward, 201), "This pillar has no such stage");
  // What goes beyond a round counts in the next.
  Sandbox::CountProgress(PlayerOnServer(), TaskTypeEnum::PropsConsume10010, 2900);
  // The progress counted above has to last for 28 claims: stages 103 to 110 of round 1 and ten
  // stages in each of the next two rounds. A refused claim ends the test, as the later ones build
  // on it.
  for (int round = 1; round <= 3; ++round) {
    for (int32_t stage = round == 1 ? 103 : 101; stage <= 110; ++stage)
      ASSERT_EQ(Ask(Commands::GetCycleActivityReward, stage), "") << round << " " << stage;
  }
  // No fourth round begins, so stage 101 is still the claimed one of round 3.
  EXPECT_EQ(Client().CycleActivityData->CurRound, 3);
  EXPECT_EQ(Ask(Commands::GetCycleActivityReward, 101), "This stage has been claimed");
}

TEST_F(EventsTest, APlayerGetsOnlyPillarsThatTheirLevelAllows) {
  auto pillarAt = [this](int32_t level) {
    Server().GameData->Level = level;
    return ServeFor<CycleActivityForPlayer>(PlayerOnServer(), "GetCycleActivityData").Type;
  };
  constexpr int32_t kDragons = 1, kFairies = 2, kRunes = 3;
  // Each row covers three weeks, one full turn of the pillars. A pillar that the level doesn't
  // allow gives way to the dragons: at 22 the fairies have the second week, but the third still
  // goes to the dragons.
  const std::pair<int32_t, std::vector<int32_t>> cases[] = {{12, {kDragons, kDragons, kDragons}},
                                                            {13, {kDragons, kDragons, kDragons}},
                                                            {22, {kDragons, kFairies, kDragons}},
                                                            {48, {kDragons, kFairies, kRunes}}};
  for (auto& [level, types] : cases) {
    for (int32_t type : types) {
      EXPECT_EQ(pillarAt(level), type) << level;
      Play("skip 1w");
    }
  }
  // Two weeks on, it is the turn of the runes. Asking at level 13 replaces them for this week, and
  // the dragons stay even when the level is 48 again.
  Play("skip 2w");
  EXPECT_EQ(pillarAt(48), kRunes);
  EXPECT_EQ(pillarAt(13), kDragons);
  EXPECT_EQ(pillarAt(48), kDragons);
}

TEST_F(EventsTest, APillarTellsTheLevelThatItsTaskNeeds) {
  Client().GameData->Level = 12;
  Play("open PillarsClimbUIContext\nuntil Stage101\nwait 0.3\ntap GoBtn\nuntil \"Reach level 13\"");
}

TEST_F(EventsTest, TheBarOfTheTrialGrowsWithEachPoint) {
  Play("week 1\nopen SevenDayActivityUIContext\nuntil Target1\nwait 0.3");
  auto* tab = FindVisible("NewbieActivityTab")->Get<NewbieActivityTabView>();
  tab->SetTarget(180, {});  // the first two targets are 100 and 200
  // 180 is 0.8 of the way from 100 to 200. With a fifth of the bar for each target that makes 0.2
  // + 0.8 * 0.2 = 0.36.
  EXPECT_FLOAT_EQ(FindVisible("TargetProgressBar")->Get<Slider>()->Value(), 0.36f);
}

TEST_F(EventsTest, WithoutPurchasesTheTopUpAndTheTrialsPacksAreShut) {
  EditState().ShowPurchaseEntrance = false;
  Play("week 1\nopen ActivityMainUIContext\nuntil kaifu\nwait 0.3");
  EXPECT_TRUE(AudioManager::Instance().isNeedPause());
  // The shut entrance has to answer with a notice and open no window, while kaifu still opens but
  // lacks OpenServerBtn.
  FindVisible("leichong")->Get<ActivityLockBtn>()->ClickListener();
  Play("until \"Not open yet\" 0.1\ngone BusinessRechargeUIView 0.1");
  Play("tap kaifu/Btn\nuntil ExchangeBtn\ngone OpenServerBtn 0.1");
  Play("wait 0.3\ntap CloseBtn\ngone ExchangeBtn\ntap CloseBtn\ngone kaifu\nwait 0.1");
  EXPECT_FALSE(AudioManager::Instance().isNeedPause());
}

TEST_F(EventsTest, TheHubLeadsToTheSpendingRewardsWhileEitherLadderRuns) {
  auto ended = New<ActivityData>(int32_t(Activity::TopUpLadder));
  PlayerOnServer().Push("ActivityEntrances", List<Ptr<ActivityData>>{ended});
  Play("open ActivityMainUIContext\nuntil leichong\nwait 0.3\ntap leichong/Btn");
  Play("until \"Spend 10 star diamonds today\"");
}

TEST_F(EventsTest, ThePlayerWhoHasClearedNothingHasNoPlaceInTheRace) {
  Play("week 1");
  // The stored level is the one still to be cleared, and 10001 is the first, so nothing counts for
  // the race.
  Client().GameData->AdventureLevelId = 10001;
  Play("open AdventureRankUIContext\nuntil Top1\nexpect SelfRankItem \"Not ranked\"");
}

TEST_F(EventsTest, EachLevelFindsItsBonus) {
  int32_t firstLevel = Lookup<ActivityConfig>(Activity::NoonBonus)->OpenLv;
  Play("skip 2h");
  for (auto& row : ConfigManager::Instance().GetList<GiveBrawnConfig>()) {
    if (row->ActivityId != Activity::NoonBonus) continue;
    for (int32_t level : row->Levels) {
      // The event opens at OpenLv, so a row's lower levels are tried at that level instead.
      Server().GameData->Level = std::max(level, firstLevel);
      int64_t before = PlayerOnServer().Count(Props::Stamina);
      ServeFor(PlayerOnServer(), "GetDailyBenefit", {std::to_string(row->ActivityId)});
      EXPECT_GT(PlayerOnServer().Count(Props::Stamina), before) << level;
      // The bonus can be claimed once a day, and skipping whole days keeps the hour at which it
      // runs.
      Play("skip 1d");
    }
  }
}

TEST_F(EventsTest, TheBonusNeedsTwoRowsForThePlayersLevel) {
  auto& points = RedPointSystem::Instance();
  Play("wait 1");
  points.SetRedPointNum(RedPointConst::DailyBenfit, 1);
  Play("open LimitedTimeBonusUIContext\nuntil \"Hungry, hero?\"\ngone SubscribeBtn 0.1");
  EXPECT_EQ(points.GetNode("DailyBenfit")->PointNum(), 0);
  Events.Raise(GameEventDef::EVENT_SUB_SUCCESS, -1);
  Play("until \"You will get no news\" 0.1\ntap CloseBtn\ngone NoonCard");
  // No bonus rows cover level 1000, so the window has no card to show. The wait gives a wrong card
  // time to appear.
  Client().GameData->Level = 1000;
  Play("open LimitedTimeBonusUIContext\nwait 1\ngone NoonCard 0.1");
}

}  // namespace
