#include "data/DataManager.h"
#include "data/Editing.h"
#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/specialbox/SpecialBoxRules.h"
#include "features/specialbox/SpecialboxUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Items.h"
#include "tests/Clock.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

TEST(SpecialBoxRulesTest, TheCounterAndTheSpin) {
  for (auto [opened, left] : {std::pair(120, 30), {100, 50}, {20, 30}})
    EXPECT_EQ(CountToNext(opened, 50), left);
  EXPECT_EQ(CountToNext(3, 0), 0);
  EXPECT_EQ(SpecialBox::PlanSpin(7, 2, false).steps, 15);
  EXPECT_FLOAT_EQ(SpecialBox::PlanSpin(7, 2, false).seconds, 1.5f);
  EXPECT_EQ(SpecialBox::PlanSpin(7, 2, true).steps, 5);
  EXPECT_EQ(SpecialBox::PlanSpin(4, 4, false).steps, 10);
}

struct SpecialBoxTest : Serving<VeteranTest> {
  SpecialBoxTest() { Play("week 3\nopen SpecialboxUIContext\nuntil btnMission\nwait 0.4"); }

  static int LitBox() {
    for (int box = 1; box <= SpecialBox::kBoxes; ++box)
      if (FindNodes("box_" + std::to_string(box) + "/item_FX_spcialbox").at(0)->Active())
        return box;
    return 0;
  }
  static bool IsWaiting(const char* button) {
    return FindNodes(button).at(0)->Get<Button>()->Waiting();
  }
};

TEST_F(SpecialBoxTest, TheLightSlowsDownOnThePrizeWhileBothButtonsWait) {
  Events.Raise(GameEventDef::EVENT_SPECIALBOX_GET_REWARDS,
               List<Ptr<AssertUpdate>>{New<AssertUpdate>(10002, 100)});
  std::vector<double> steps;
  int lit = LitBox();
  ASSERT_TRUE(PassUntil([&] {
    if (std::exchange(lit, LitBox()) != LitBox()) steps.push_back(Time::Game());
    if (UIManager::Instance().Find("DragonWishGainUIContext")) return true;
    EXPECT_TRUE(IsWaiting("btnOpen") && IsWaiting("btnFree"));
    return false;
  }));
  EXPECT_EQ(lit, 5);
  ASSERT_EQ(steps.size(), 14u);
  EXPECT_GT(steps[13] - steps[12], 2 * (steps[2] - steps[1]));
  EXPECT_FALSE(IsWaiting("btnOpen") || IsWaiting("btnFree"));
}

TEST_F(SpecialBoxTest, TheGrandPrizeComesWhenThePageSaysSo) {
  constexpr int32_t kGrandPrize = 21016;
  int32_t opensPerGrandPrize = GlobalNumber(GlobalSetting::BoxOpensPerGrandPrize);
  PlayerOnServer().Add(Props::SpecialKey, 100);
  for (int open = 0; open < 100; ++open) {
    int32_t opened = Serve<SpecialboxData>("GetCarouselActivityData").Num;
    int32_t wonId = Serve<Sandbox::Items>("GetCarouselActivityRewards", {"1"})[0].Id;
    if (CountToNext(opened, opensPerGrandPrize) == 1) {
      EXPECT_EQ(wonId, kGrandPrize) << opened;
    }
  }
}

TEST_F(SpecialBoxTest, AVideoOpensTheBoxAlsoWhenTheWindowHasClosed) {
  Play("wait 1\ntap btnFree\nuntil VideoSeconds");
  UIManager::Instance().Close<SpecialboxUIContext>();
  Play("until VideoCollectBtn 7\ntap VideoCollectBtn\nexpect sent GetCarouselActivityRewardsByAd");
  Play("until DragonWishGainUIView");
  EXPECT_EQ(DataManager::Instance().specialboxData->AdCount, 1);
}

TEST_F(SpecialBoxTest, NoVideoIsOfferedOnceAnotherDeviceHasOpenedTheFreeBoxes) {
  Pass(1);
  EditState().specialboxData->AdCount = 2;
  Events.Raise(GameEventDef::EVENT_SPECIALBOX_GET_RESULT);
  Play("until \"0/2\"\ntap btnFree\nuntil \"No free uses are left today\"");
  EXPECT_TRUE(FindNodes("VideoSeconds").empty());
}

TEST_F(SpecialBoxTest, TheServerGivesTwoVideoOpensADayAndANewBoxEachSeason) {
  int opened = 0;
  auto openThrice = [&] {
    for (int i = 0; i < 3; ++i) {
      Commands::GetCarouselActivityRewardsByAd([&] { ++opened; });
      Pass(0.2);
    }
  };
  openThrice();
  EXPECT_EQ(opened, 2);
  Play("skip 1d");
  openThrice();
  EXPECT_EQ(opened, 4);
  Commands::GetCarouselActivityRewards(10);
  Play("until \"grand prize: 40\"\nskip 1w");
  openThrice();
  EXPECT_EQ(opened, 4);
  Play("gone SpecialboxUIView 0\nweek 3\nopen SpecialboxUIContext\nuntil \"grand prize: 50\"");
}

TEST_F(SpecialBoxTest, AFlightOverTheDateLineAndBackChangesNeitherTheSavingsNorTheDay) {
  Play("count KillMonsterTimes 100");
  Serve("GetCarouselActivityTaskReward");
  Play("skip 6d");
  auto flyTo = [this](const char* zone) {
    ChooseTimeZone(zone);
    Pass(1.5);
    return Serve<SpecialboxData>("GetCarouselActivityData");
  };
  EXPECT_EQ(flyTo("LINT-14").Overtime, 0) << "the next week has begun there";
  for (auto* zone : {"HST10", "CET-1"}) {
    auto box = flyTo(zone);
    EXPECT_EQ(box.TreasureNum, 50) << zone;
    EXPECT_EQ(box.UnlockTaskDay, 6) << zone;
    EXPECT_EQ(box.Overtime, Sandbox::ThisWeek().end) << zone;
  }
}

TEST_F(SpecialBoxTest, ClaimableTasksComeFirstAndFreshlyClaimedOnesLast) {
  SpecialboxData state;
  state.NewTaskedList = {810101};
  Client().Counter[TaskTypeEnum::SellEquipmentTimes] = 49;
  Client().Counter[TaskTypeEnum::TalentGetTimes] = 10;
  std::vector<int32_t> ids;
  for (auto& task : SpecialBox::TasksOfDay(0, state)) ids.push_back(task.RowId());
  EXPECT_THAT(ids, testing::ElementsAre(810103, 810102, 810101));
  state.StartCounters[TaskTypeEnum::TalentGetTimes] = 1;
  EXPECT_EQ(SpecialBox::TasksOfDay(0, state)[0].RowId(), 810102) << "counted from the start";
  state.StartTime = Time::UnixSeconds();
  EXPECT_TRUE(SpecialBox::TasksOfDay(1, state).empty());
}

struct SpecialBoxDotsTest : VeteranTest {};

TEST_F(SpecialBoxDotsTest, TheFreeBoxesAreAnnouncedOnEachDayOfTheEvent) {
  auto dots = [] { return DotsAt(RedPointConst::Specialbox_Free); };
  EXPECT_EQ(dots(), 0);
  Play("week 3\nwait 1");
  EXPECT_EQ(dots(), 2);
  Commands::GetCarouselActivityRewardsByAd();
  Play("wait 1");
  EXPECT_EQ(dots(), 1);
  Play("skip 1d\nwait 6");
  EXPECT_EQ(dots(), 2);
}

TEST_F(SpecialBoxDotsTest, TheFilledBowlIsAnnouncedOnlyOnTheLastDay) {
  Play("week 3\nwait 1");
  auto& state = *EditState().specialboxData;
  state.TreasureNum = 500;
  for (auto [daysLeft, dots] : {std::pair(2, 0), {1, 1}}) {
    state.Overtime = Time::UnixSeconds() + daysLeft * kSecondsOfDay;
    Events.Raise(GameEventDef::EVENT_SPECIALBOX_GET_RESULT);
    EXPECT_EQ(DotsAt(RedPointConst::SpecialboxTask_Buy), dots) << daysLeft;
  }
}

}  // namespace
