#include <fmt/format.h>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "driver/LayoutFaults.h"
#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "engine/ui/Views.h"
#include "features/eventwidgets/ActivityLockBtn.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Calendar.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

using namespace GameEventDef;
using Sandbox::InSeasonWeeks;
using Sandbox::ScheduledActivity;
using testing::ElementsAre;

// Activities that no table knows.
constexpr Activity kFirst{1}, kSecond{2}, kThird{3};

struct ScheduleTest : NewPlayerTest {
  void Push(Activity which, int64_t untilStart, int64_t untilEnd, int32_t level = 0) {
    auto activity = New<ActivityData>(int32_t(which), 0, 0, untilStart, untilEnd, level);
    PlayerOnServer().Push("ActivityEntrances", List<Ptr<ActivityData>>{activity});
    Pass(0.1);
  }
  static std::string CountersOf(Activity which) {
    auto activity = ActivityManager::Instance().ActivityList().Get(which);
    return fmt::format("{} {}", activity->StartCountdown, activity->EndCountdown);
  }
};

TEST_F(ScheduleTest, CountersFallOnceASecondAndAnnounceEachZero) {
  std::vector<std::string> announced;
  Events.Register(EVENT_ACTIVITY_ENTRANCE_UPDATE, [&] { announced.push_back(CountersOf(kFirst)); });
  Push(kFirst, 50, 90);
  Push(kSecond, -5, 100);
  Push(kThird, 0, -2);
  Push(kFirst, 2, 4);
  Pass(3);
  EXPECT_EQ(CountersOf(kFirst), "0 1");
  EXPECT_TRUE(ActivityManager::Instance().CanEnter(kFirst));
  Pass(3);
  EXPECT_THAT(announced, ElementsAre("0 2", "0 0"));
  EXPECT_THAT(CountersOf(kSecond), testing::AnyOf("-5 94", "-5 93"));
  EXPECT_EQ(CountersOf(kThird), "0 -2");
}

TEST_F(ScheduleTest, OnlyANewScheduleIsAnnounced) {
  int announced = 0;
  Push(kFirst, 0, 90);
  Events.Register(EVENT_ACTIVITY_DATA_REFRESH, [&] { ++announced; });
  Push(kFirst, -3, 89);
  EXPECT_EQ(announced, 0);
  Push(kFirst, 0, 60);
  EXPECT_EQ(announced, 1);
  Push(kFirst, 1, 60);
  EXPECT_EQ(announced, 2);
}

struct LockButtonTest : ScheduleTest {
  ActivityLockBtn* button = nullptr;
  int entered = 0;

  void MakeButton(Activity which) {
    Views::Define("Way", R"(<View><ActivityButton id="Trial" icon="entry_trial"
                                   title="Hud/arena"/></View>)");
    Node* canvas = UIManager::Instance().UIBinder->TopCanvas.Get();
    button = Views::Make("Way", canvas)->Get<ActivityLockBtn>();
    button->ActivityId = which;
    button->ClickListener = [this] { ++entered; };
    Pass(0.1);
  }
  void Tap() { Play("tap Way/Btn\nwait 0.6"); }
};

TEST_F(LockButtonTest, ShowsThePhaseAndUnlocksAtTheStart) {
  MakeButton(kFirst);
  Tap();
  EXPECT_EQ(button->OpenTimeText->GetText(), "Not open yet");
  EXPECT_EQ(entered, 0);
  const struct {
    int64_t untilStart, untilEnd;
    const char* text;
  } locked[] = {{0, 0, "The event is over"},
                {2 * kSecondsOfDay, 9 * kSecondsOfDay, "Opens in 3 days"},
                {kSecondsOfDay + 1, 9 * kSecondsOfDay, "Opens in 2 days"},
                {2, 60, "Opens in 1 day"}};
  for (auto& each : locked) {
    Push(kFirst, each.untilStart, each.untilEnd);
    EXPECT_EQ(button->OpenTimeText->GetText(), each.text);
    EXPECT_TRUE(button->LockObject->Active() && !button->Btn->Interactable()) << each.text;
  }
  EXPECT_THAT(FindLayoutFaults(*button->node), testing::IsEmpty());
  Pass(2);
  Tap();
  EXPECT_EQ(entered, 1);
  EXPECT_FALSE(button->LockObject->Active());
  EXPECT_EQ(button->OpenTimeText->GetText(), "Running now");
}

TEST_F(LockButtonTest, TheCheckInNeedsTheLevelAndAStatus) {
  MakeButton(Activity::CheckIn);
  Push(Activity::CheckIn, -1, 60, 2);
  Tap();
  Play(R"(until "Reach level 2" 0.1)");
  EXPECT_FALSE(ActivityManager::Instance().CanEnter(Activity::CheckIn));
  Push(Activity::CheckIn, -1, 60, 1);
  Server().GameData->Level = 6;
  Play("server refuse Get7thStatus 1");
  Tap();
  Play(R"(until "You have collected every check-in reward" 0.1)");
  EXPECT_EQ(entered, 0);
  Tap();
  EXPECT_EQ(entered, 1);
}

// Without a server, the first day of the tests is the Monday of a season's fourth week.
TEST(ActivityCalendar, WeeksOfASeasonMakeRuns) {
  const struct {
    std::set<int32_t> weeks;
    int64_t firstDay, days;  // the first day counts from today
  } cases[] = {{{4}, 0, 7},     {{1}, 7, 7},    {{3}, 21, 7},           {{3, 4}, -7, 14},
               {{1, 2}, 7, 14}, {{1, 4}, 0, 7}, {{1, 2, 3, 4}, -21, 28}};
  for (auto& each : cases) {
    auto run = InSeasonWeeks(each.weeks)();
    EXPECT_EQ(run.start, Sandbox::Today().start + each.firstDay * kSecondsOfDay);
    EXPECT_EQ(run.end - run.start, each.days * kSecondsOfDay);
  }
}

struct ActivityCalendarTest : GameTest {
  std::vector<std::string> heard;

  void ListenTo(const char* sign, Event<int32_t> event) {
    Events.Register(event, [this, sign](int32_t id) {
      std::string word = sign + std::to_string(id);
      if (id < 10 && (heard.empty() || heard.back() != word)) heard.push_back(word);
    });
  }
  static ActivityPhase PhaseOf(Activity which) {
    return ActivityManager::Instance().PhaseOf(which);
  }
};

TEST_F(ActivityCalendarTest, TheClientFollowsActivitiesThatTakeTurns) {
  using enum ActivityPhase;
  ScheduledActivity first(kFirst, InSeasonWeeks({1}));
  ScheduledActivity second(kSecond, InSeasonWeeks({2, 4}), {.level = 2});
  ScheduledActivity season(kThird, Sandbox::ThisSeason);
  Launch();
  Sandbox::BackdateOpening(Pilot().Server(), 22);  // so that a season's fourth week begins
  Play("start new");
  ListenTo("+", DAILY_REWARD_BONUS_ACTIVITY_START);
  ListenTo("-", DAILY_REWARD_BONUS_ACTIVITY_END);
  EXPECT_EQ(PhaseOf(kFirst), NotStarted);
  EXPECT_EQ(PhaseOf(kSecond), Running);
  EXPECT_THROW(first.Require(PlayerOnServer()), Sandbox::Refusal);
  EXPECT_THROW(second.Require(PlayerOnServer()), Sandbox::Refusal);
  EXPECT_TRUE(season.IsOpenTo(PlayerOnServer()));

  // The clock moves, and then the season's end comes by itself.
  Play(fmt::format("skip {}s", season.Run().SecondsLeft() - 2));
  auto& schedule = ActivityManager::Instance().ActivityList();
  EXPECT_LE(schedule.Get(kThird)->EndCountdown, 2);
  EXPECT_THAT(heard, ElementsAre());
  Pass(2.1);
  EXPECT_THAT(heard, ElementsAre("+1", "-2", "-3", "+3"));
  EXPECT_LE(schedule.Get(kFirst)->StartCountdown, 0);
  EXPECT_NEAR(double(schedule.Get(kSecond)->StartCountdown), 7 * kSecondsOfDay, 2);

  Play("skip 1w");
  EXPECT_EQ(PhaseOf(kFirst), NotStarted);
  EXPECT_EQ(PhaseOf(kSecond), Running);
}

}  // namespace
