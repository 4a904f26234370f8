#include <fmt/format.h>

#include <set>
#include <utility>

#include "data/Editing.h"
#include "engine/anim/Figures.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Button.h"
#include "field/hud/MainUI2.h"
#include "field/ranks/Ranks.h"
#include "foundation/BuildSettings.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "net/commands/Field.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Ranks.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/PowerToast.h"

namespace {

struct RankEffectsTest : VeteranTest {};

TEST_F(RankEffectsTest, FiguresRaiseTheEventsThatScreensWaitFor) {
  struct Case {
    const char *figure, *animation, *events;
  };
  for (auto& each :
       {Case{"fx_level_up", "shengjifx", "updata shuxin "},
        Case{"fx_power_up", "animation", "come1 out0 out1 "},
        Case{"fx_power_down", "animation", "come1 out0 out1 "},
        Case{"fx_vapour", "appear4", "come "}, Case{"fx_vapour", "appear2", ""},
        Case{"fx_promotion", "animation", ""}, Case{"fx_blessing", "cifu", "cifu 10% 20% 30% 40% "},
        Case{"fx_rank_success", "come", "text1 text2 text3 text4 text5 "}}) {
    SkeletonRef data;
    ASSERT_TRUE(Parse(each.figure, data));
    Skeleton figure;
    figure.Reset(data);
    std::string raised;
    figure.onEvent.Add([&](auto& event) { raised += std::string(event.name) + " "; });
    figure.onComplete.Add([&](auto&) { raised += "end"; });
    figure.Play(0, each.animation, false);
    figure.Update(20);
    EXPECT_EQ(raised, std::string(each.events) + "end") << each.figure;
  }
}

TEST_F(RankEffectsTest, ThePowerToastCountsAndLeaves) {
  BuildSettings.storeUrl = "https://store.example/vale";
  Preferences::SetInt("IsNewSernerOpenDay", 1);
  Client().AttributeInfo->BattleValue = 500'000;
  Toast::ShowBattleValue(500'100, 500'000);
  Play("until changedValue\nexpect changedValue \"-100\"\nexpect value 500100");
  Play("wait 1.1\nexpect value \"500000\"\ngone FireAnimFlash 3");
  EXPECT_EQ(Preferences::GetInt("NewPower"), 0);

  LogLevel usualLevel = std::exchange(Log::Lowest, LogLevel::Debug);
  for (int64_t power : {499'999, 500'000}) {
    Client().AttributeInfo->BattleValue = power;
    Toast::ShowBattleValue(power - 7, power);
    Play("until changedValue\nexpect changedValue \"+7\"\ngone FireAnimFlash 3");
    EXPECT_EQ(logWatch.Contains("Rate 5 stars"), power == 500'000);
    EXPECT_EQ(Preferences::GetInt("NewPower"), power == 500'000);
  }
  Log::Lowest = usualLevel;
}

TEST_F(RankEffectsTest, QuickChangesOfPowerAreAddedUpInOneToast) {
  for (int64_t power : {100, 110, 140}) Toast::ShowBattleValue(power, power + 10);
  Play("until changedValue\nexpect changedValue \"+50\"");
  Toast::ShowBattleValue(150, 157);
  Play("gone changedValue 0\nuntil changedValue\nexpect changedValue \"+7\"");
}

TEST_F(RankEffectsTest, TheNumberOnTheMainScreenCountsTogetherWithTheToast) {
  auto changePower = [](int64_t power) {
    EditPlayer().AttributeInfo->BattleValue = power;
    Events.Raise(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE);
  };
  changePower(1000);
  Play("gone FireAnimFlash 3\nexpect powerText \"1000\"");
  changePower(9000);
  Play("until changedValue\nwait 0.4\nexpect value \"1000\"\nexpect powerText \"1000\"");
  Play("wait 0.3\ngone \"1000\" 0\ngone \"9000\" 0");
  Play("wait 0.4\nexpect value \"9000\"\nexpect powerText \"9000\"");

  UIManager::Instance().MainUI->GetInChildren<MainUI2>()->IsPowerToastSilent = true;
  changePower(2000);
  Play("wait 0.6\nexpect powerText \"2000\"");
}

TEST_F(RankEffectsTest, TheToastWaitsUntilANewDragonIsSeen) {
  Play(R"(tap DragonBtn
          until PurchaseBtn
          tap PurchaseBtn
          tap BuyBtn
          until DragonRewardUIView
          wait 0.5
          gone FireAnimFlash 0
          until changedValue 0.5)");
}

TEST_F(RankEffectsTest, TheCeremonySilencesPowerToastsAndEndsOnlyAfterItsResult) {
  auto* hud = UIManager::Instance().MainUI->GetInChildren<MainUI2>();
  Client().AttributeInfo->BattleValue = 1000;
  Play("open TupoSuccessAnimUIContext\nuntil ProgressText 6\nexpect ProgressText \"+300\"");
  Play("wait 2\nexpect ProgressText \"+600\"\ntap TupoSuccessAnimUIView\nuntil ClostText 12");
  EXPECT_TRUE(hud->IsPowerToastSilent);
  Play("until SPDobject\ntap TupoSuccessAnimUIView\ngone TupoSuccessAnimUIView 3\nwait 0.5");
  EXPECT_FALSE(hud->IsPowerToastSilent);
}

struct RanksTest : VeteranTest {
  // Puts the player on the cap of a rank, with its tasks finished and some experience missing.
  void ReachCapOf(int32_t stage, int32_t missingExp = 0) {
    Sandbox::BeginRank(PlayerOnServer(), stage);
    auto& rank = Server().UpgradeTask;
    for (auto& task : rank->Tasks) task->CurrentValue = task->TaskRequestValue;
    int64_t full = Lookup<GameLevelConfig>(10000 + rank->CurrentMaxLevel)->TotalExp;
    for (GameData* game : {Server().GameData.Get(), EditPlayer().GameData.Get()}) {
      game->Stage = stage;
      game->Level = rank->CurrentMaxLevel;
      game->TotalExp = int32_t(full - missingExp);
    }
    PlayerOnServer().Push("UpgradeTask", rank);
    Play("wait 0.5\ntap TuPoBtn\nuntil TaskItemTupoOne");
  }

  // The veteran's skin with which the figure shares the most pictures.
  static std::string ClothesOf(const Node& hero) {
    auto pictures = [](Skeleton& figure) {
      std::set<std::pair<float, float>> corners;
      for (auto& corner : figure.Draw().vertices) corners.emplace(corner.u, corner.v);
      return corners;
    };
    auto worn = pictures(hero.Get<Figure>()->State());
    std::pair<ptrdiff_t, std::string> best;
    for (std::string skin : {"knight", "stargazer"}) {
      SkeletonRef data;
      Parse("hero", data);
      Skeleton figure;
      figure.Reset(data);
      figure.SetSkin("boy_" + skin);
      auto count = std::ranges::count_if(pictures(figure),
                                         [&](auto& corner) { return worn.contains(corner); });
      best = std::max(best, {count, skin});
    }
    return best.second;
  }

  void ClaimAllTasks() {
    for (std::string row : {"One", "Two", "Three"}) Play("tap TaskItemTupo" + row + "\nwait 1");
  }

  bool IsBreakthroughRefused() {
    int32_t before = Server().GameData->Stage;
    Commands::UpgradeGameLevelLimit();
    Pass(1);
    return Server().GameData->Stage == before;
  }
};

TEST_F(RanksTest, ABreakthroughNeedsClaimedTasksAndAFullBar) {
  ReachCapOf(14);
  EXPECT_TRUE(IsBreakthroughRefused());
  Play("tap CloseBtn\nwait 1");

  ReachCapOf(14, 1);
  ClaimAllTasks();
  Play(
      "until UseMedicineBtn\nwait 0.5\nexpect pillText \"Sell equipment to fill your experience "
      "bar first\"\ntap UseMedicineBtn");
  EXPECT_EQ(Sent("UpgradeGameLevelLimit").size(), 1u);
  EXPECT_TRUE(IsBreakthroughRefused());

  Sandbox::AddExp(PlayerOnServer(), 1);
  int64_t attack = Client().AttributeInfo->Attack;
  Play("wait 1\nexpect pillText \"Tap to drink it\"\ntap UseMedicineBtn\nwait 1");
  Play("expect gameStage \"Lv81·Stargazer III\"");
  EXPECT_GT(Client().AttributeInfo->Attack, attack);
  Play("until LevelRewardUIView 5\nexpect synced");
}

TEST_F(RanksTest, ALevelUpNamesTheLevelsThatNewPiecesHave) {
  std::set<int32_t> levels;
  for (int i = 0; i < 50; ++i) levels.insert(Sandbox::DrawPiece(PlayerOnServer(), 1)->Level);
  Play(fmt::format(
      "open LevelRewardUIContext 1\nuntil Attr5\nexpect Attr4/Before 1\nexpect Attr4/After \"{}\"\n"
      "expect Attr5/After \"{}\"",
      *levels.begin(), *levels.rbegin()));
}

TEST_F(RanksTest, ALevelUpShowsOneLevelAlsoWhenTheNextOneFollowsAtOnce) {
  int32_t level = Client().GameData->Level;
  Play("open LevelRewardUIContext 1\nuntil LevelRewardUIView");
  Client().GameData->Level = level + 1;
  Play(fmt::format("until Attr5\nexpect LevelRewardUIView/Level \"{}\"", level));
}

TEST_F(RanksTest, AClaimIsSentOnceWhileItsAnswerIsLate) {
  ReachCapOf(14);
  for (auto [button, command] : {std::pair("TaskItemTupoOne", "GetUpgradeTaskReward"),
                                 std::pair("GetBtn", "GetMilitaryRankDailySalary")}) {
    Play(fmt::format("server delay {1} 2 1\ntap {0}\nwait 0.8\ntap {0}\nwait 3", button, command));
    EXPECT_EQ(Sent(command).size(), 1u) << command;
  }
}

TEST_F(RanksTest, ALateClaimIsShownToAPlayerWhoHasLeft) {
  ReachCapOf(14);
  Play(R"(server delay GetUpgradeTaskReward 1 1
          tap TaskItemTupoOne
          wait 0.3
          tap CloseBtn
          gone BreakthroughUIView
          until RewardUIView
          expect synced)");
}

TEST_F(RanksTest, TheHighestRankLeadsNowhere) {
  ReachCapOf(28);
  Play("expect JinshengTitleView1/TitleText \"Legend IV\"\ngone JinshengTitleView2 0.1");
  ClaimAllTasks();
  Play("wait 5\ngone ConfirmBtn 0.1\nuntil \"You hold the highest rank\" 0.1");
  EXPECT_TRUE(Sent("UpgradeGameLevelLimit").empty());
  EXPECT_TRUE(IsBreakthroughRefused());
}

TEST_F(RanksTest, ACampaignTaskNamesItsLevelAndCountsOneStep) {
  auto level = ConfigManager::Instance().GetLastConfig<AdventureLevelConfig>();
  Client().UpgradeTask->Tasks = {New<GameTask>(10007, level->Id - 1, level->Id)};
  Play("tap TuPoBtn\nuntil TaskItemTupoOne");
  Play("expect TaskItemTupoOne/NotDoneContainer/StateText \"0/1\"");
  Play("expect TaskItemTupoOne/DescText \"Clear " + level->Title() + "\"");
}

TEST_F(RanksTest, AnOpenTaskLeadsToItsTargetAndUnknownOnesAreLeftOut) {
  Client().UpgradeTask->Tasks = {New<GameTask>(10008, 1, 3), nullptr, New<GameTask>(99, 0, 0)};
  Play(
      "give 10001 400\nwait 0.5\ntap TuPoBtn\nuntil \"1/3\"\ngone TaskItemTupoThree 0.1\ntap "
      "TaskItemTupoOne");
  Play("gone GuoSkel 1\nwait 1\nuntil HollowOutMask 0.1");
  auto& target = TaskManager::Instance().Cur_target;
  EXPECT_EQ(target ? target->node->Name() : "", "EggLevelUpgradeBtn");
  EXPECT_TRUE(Sent("GetUpgradeTaskReward").empty());
}

TEST_F(RanksTest, TheLevelStopsAtTheCapWhereTheBarBurns) {
  std::vector<std::string> titles;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name == "level_upgrade") titles.push_back(values.Get("title"));
  });
  Play("gone Fire 0.1");
  Sandbox::AddExp(PlayerOnServer(), 100'000'000);
  Play("expect synced\nuntil Fire 1\nuntil Attr2");
  EXPECT_EQ(Client().GameData->Level, 80);
  EXPECT_THAT(titles, testing::ElementsAre("Stargazer II"));
}

TEST_F(RanksTest, ARefreshKeepsThePillAndTheSalaryComesOnceADay) {
  ReachCapOf(14);
  ClaimAllTasks();
  int64_t gems = Client().GetPropsCount(Props::Gems);
  EXPECT_EQ(DotsAt(RedPointConst::Tupo_Task), 0);
  EXPECT_EQ(DotsAt(RedPointConst::Tupo_Exp), 1);
  Play("until UseMedicineBtn\ntap GetBtn\nuntil TimeText\nuntil UseMedicineBtn 0.1");
  Commands::GetMilitaryRankDailySalary();
  Pass(1);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 160);
  Play("skip 1d\nuntil GetBtn 70\nexpect synced");
}

TEST_F(RanksTest, APaidSalaryStaysAsItWasUntilTheNextDay) {
  ReachCapOf(14);
  ClaimAllTasks();
  Play(R"(expect countText "160"
          tap GetBtn
          until TimeText
          until UseMedicineBtn
          wait 0.6
          tap UseMedicineBtn
          until LevelRewardUIView 9
          wait 1
          tap LevelRewardUIView/CloseBtn
          gone LevelRewardUIView
          expect synced
          tap TuPoBtn
          until TimeText
          expect countText "160"
          skip 1d
          until GetBtn 70
          expect countText "170"
          expect synced)");
}

TEST_F(RanksTest, APromotionIsSentAsItsDialogClosesAndDressesTheHeroBehindItsLight) {
  for (std::string fault :
       {"", "server delay UpgradeGameLevelLimit 9 1\n", "server lose UpgradeGameLevelLimit 1\n"}) {
    SCOPED_TRACE(fault);
    ReachCapOf(12);
    ClaimAllTasks();
    Play(fault + "until ConfirmBtn\nwait 2\ntap ConfirmBtn\nwait 0.5\ntap CloseBtn\nwait 0.9");
    EXPECT_EQ(Sent("UpgradeGameLevelLimit").size(), 1u);
    Sent("UpgradeGameLevelLimit").clear();
    Node* fieldHero = UIManager::Instance().MainUI->Find("Fighters")->Find("hero");
    EXPECT_EQ(ClothesOf(*fieldHero), "knight");
    Play("wait 0.3");
    EXPECT_EQ(ClothesOf(*fieldHero), "stargazer");
    // The levels that the new rank brings are shown after it.
    PassUntil([] { return UIManager::Instance().TopScreen(); });
    Play("until BreakThroughSuccessUIView 1\nwait 1\nexpect NewTitleText \"Stargazer I\"");
    EXPECT_EQ(ClothesOf(*FindVisible("PrebHolder")->Find("skeletonBody")), "stargazer");
    Play("expect RewardCountNew \"150\"\ntap BgBtn\nwait 1");
    EXPECT_EQ(ClothesOf(*fieldHero), "stargazer");
    Play("until Marquee/root 20\nexpect Marquee/root \"Rowan is now a Stargazer I\"\nwait 8");
    Play("expect gameStage \"Stargazer I\"\nexpect synced");
    EXPECT_EQ(ClothesOf(*fieldHero), "stargazer");
    EXPECT_EQ(Client().Outward, 13);
  }
}

TEST_F(RanksTest, APromotionThatTheServerDidNotGrantIsNotCelebrated) {
  for (std::string fault : {"refuse", "drop"}) {
    ReachCapOf(12);
    ClaimAllTasks();
    Play("server " + fault + " UpgradeGameLevelLimit 1\nuntil ConfirmBtn\nwait 2\ntap ConfirmBtn");
    Play("wait 20");
    EXPECT_FALSE(FindVisible("BreakThroughSuccessUIView")) << fault;
    EXPECT_EQ(ClothesOf(*UIManager::Instance().MainUI->Find("Fighters")->Find("hero")), "knight");
  }
}

TEST_F(RanksTest, APromotionCannotBeTakenAgainWhileItsAnswerIsLate) {
  ReachCapOf(12);
  ClaimAllTasks();
  Play(R"(server delay UpgradeGameLevelLimit 8 1
          until ConfirmBtn
          tap ConfirmBtn
          gone BreakthroughDialogUIContext 5
          wait 0.2
          tap TuPoBtn
          until ConfirmBtn
          tap ConfirmBtn
          until "on its way" 1
          tap CloseBtn
          until BreakThroughSuccessUIView 15
          wait 1
          tap BgBtn
          wait 4)");
  EXPECT_EQ(Sent("UpgradeGameLevelLimit").size(), 1u);
  EXPECT_FALSE(Ranks::IsRising());
}

TEST_F(RanksTest, ThePillWaitsForItsAnswerAndComesBackAfterAFailure) {
  ReachCapOf(14);
  ClaimAllTasks();
  const std::string takePill = "until UseMedicineBtn\nwait 0.6\ntap UseMedicineBtn\nwait 0.3\n";
  for (std::string fault : {"refuse", "drop"}) {
    Play("server " + fault + " UpgradeGameLevelLimit 1\n" + takePill);
    EXPECT_TRUE(PassUntil([] { return !Ranks::IsRising(); }, 11)) << fault;
    Play("wait 5\ntap TuPoBtn");
  }
  Play("server delay UpgradeGameLevelLimit 8 1\n" + takePill + "wait 4\ntap TuPoBtn\n" + takePill);
  EXPECT_EQ(Sent("UpgradeGameLevelLimit").size(), 3u);
}

}  // namespace
