#include <fmt/format.h>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "driver/LayoutFaults.h"
#include "engine/base/Time.h"
#include "engine/ui/Views.h"
#include "features/activities/ActivityLockBtn.h"
#include "foundation/GameEventDef.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Activities.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

using namespace GameEventDef;
using Sandbox::Activity;
using Sandbox::InSeasonWeeks;
using testing::ElementsAre;

constexpr int64_t kDaySeconds = 86400;

struct ScheduleTest : NewPlayerTest {
  void Push(int32_t id, int64_t untilStart, int64_t untilEnd, int32_t level = 0) {
    auto activity = New<ActivityData>(id, 0, 0, untilStart, untilEnd, level);
    PlayerOnServer().Push("ActivityEntrances", List<Ptr<ActivityData>>{activity});
    Pass(0.1);
  }
  static std::string CountersOf(int32_t id) {
    auto activity = ActivityManager::Instance().ActivityList().Get(id);
    return fmt::format("{} {}", activity->StartCountdown, activity->EndCountdown);
  }
};

TEST_F(ScheduleTest, CountersFallOnceASecondAndAnnounceEachZero) {
  std::vector<std::string> announced;
  Events.Register(EVENT_ACTIVITY_ENTRANCE_UPDATE, [&] { announced.push_back(CountersOf(1)); });
  Push(1, 50, 90);
  Push(2, -5, 100);
  Push(3, 0, -2);
  Push(1, 2, 4);
  Pass(3);
  EXPECT_EQ(CountersOf(1), "0 1");
  EXPECT_TRUE(ActivityManager::Instance().CanEnter(1));
  Pass(3);
  EXPECT_THAT(announced, ElementsAre("0 2", "0 0"));
  EXPECT_THAT(CountersOf(2), testing::AnyOf("-5 94", "-5 93"));
  EXPECT_EQ(CountersOf(3), "0 -2");
}

struct LockButtonTest : ScheduleTest {
  ActivityLockBtn* button = nullptr;
  int entered = 0;

  void MakeButton(int32_t id) {
    Views::Define("Way", fmt::format(R"(<View><ActivityButton id="{}" icon="entry_trial"
                                               title="Hud/arena"/></View>)",
                                     id));
    Node* canvas = UIManager::Instance().UIBinder->TopCanvas.Get();
    button = Views::Make("Way", canvas)->Get<ActivityLockBtn>();
    button->ClickListener = [this] { ++entered; };
    Pass(0.1);
  }
  void Tap() { Play("tap Way/Btn\nwait 0.6"); }
};

TEST_F(LockButtonTest, ShowsThePhaseAndUnlocksAtTheStart) {
  MakeButton(1);
  Tap();
  EXPECT_EQ(button->OpenTimeText->GetText(), "Not open yet");
  EXPECT_EQ(entered, 0);
  const struct {
    int64_t untilStart, untilEnd;
    const char* text;
  } locked[] = {{0, 0, "The event is over"},
                {2 * kDaySeconds, 9 * kDaySeconds, "Opens in 3 Days"},
                {kDaySeconds + 1, 9 * kDaySeconds, "Opens in 2 Days"},
                {2, 60, "Opens in 1 day"}};
  for (auto& each : locked) {
    Push(1, each.untilStart, each.untilEnd);
    EXPECT_EQ(button->OpenTimeText->GetText(), each.text);
    EXPECT_TRUE(button->LockObject->Active() && !button->Btn->Interactable()) << each.text;
  }
  EXPECT_THAT(FindLayoutFaults(*button->node), testing::IsEmpty());
  Pass(2);
  Tap();
  EXPECT_EQ(entered, 1);
  EXPECT_FALSE(button->LockObject->Active());
  EXPECT_EQ(button->OpenTimeText->GetText(), "Opens in 1 day");
}

TEST_F(LockButtonTest, TheCheckInNeedsTheLevelAndAStatus) {
  MakeButton(4001);
  Push(4001, -1, 60, 2);
  Tap();
  Play(R"(until "Reach level 2" 0.1)");
  EXPECT_FALSE(ActivityManager::Instance().CanEnter(4001));
  Push(4001, -1, 60, 1);
  Server().GameData->Level = 6;
  Play("server refuse Get7thStatus 1");
  Tap();
  Play(R"(until "You have collected every check-in reward" 0.1)");
  EXPECT_EQ(entered, 0);
  Tap();
  EXPECT_EQ(entered, 1);
}

// Tests begin on the Monday of a season's fourth week.
TEST(ActivityCalendar, WeeksOfASeasonMakeRuns) {
  const struct {
    std::set<int32_t> weeks;
    int64_t firstDay, days;  // the first day counts from today
  } cases[] = {{{4}, 0, 7},     {{1}, 7, 7},    {{3}, 21, 7},           {{3, 4}, -7, 14},
               {{1, 2}, 7, 14}, {{1, 4}, 0, 7}, {{1, 2, 3, 4}, -21, 28}};
  for (auto& each : cases) {
    auto run = InSeasonWeeks(each.weeks)();
    EXPECT_EQ(run.start, Sandbox::Today().start + each.firstDay * kDaySeconds);
    EXPECT_EQ(run.end - run.start, each.days * kDaySeconds);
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
  static ActivityPhase PhaseOf(int32_t id) { return ActivityManager::Instance().PhaseOf(id); }
};

TEST_F(ActivityCalendarTest, TheClientFollowsActivitiesThatTakeTurns) {
  using enum ActivityPhase;
  Activity first(1, InSeasonWeeks({1}), {.announced = false});
  Activity second(2, InSeasonWeeks({2, 4}), {.level = 2});
  Activity season(3, Sandbox::ThisSeason);
  Play("start new");
  ListenTo("+", DAILY_REWARD_BONUS_ACTIVITY_START);
  ListenTo("-", DAILY_REWARD_BONUS_ACTIVITY_END);
  EXPECT_EQ(PhaseOf(1), Absent);
  EXPECT_EQ(PhaseOf(2), Running);
  EXPECT_THROW(first.Require(PlayerOnServer()), Sandbox::Refusal);
  EXPECT_THROW(second.Require(PlayerOnServer()), Sandbox::Refusal);
  EXPECT_TRUE(season.IsOpenTo(PlayerOnServer()));

  // The clock moves, and then the season's end comes by itself.
  Play(fmt::format("skip {}s", season.Run().SecondsLeft() - 2));
  auto& schedule = ActivityManager::Instance().ActivityList();
  EXPECT_LE(schedule.Get(3)->EndCountdown, 2);
  EXPECT_THAT(heard, ElementsAre());
  Pass(2.1);
  EXPECT_THAT(heard, ElementsAre("+1", "-2", "-3", "+3"));
  EXPECT_LE(schedule.Get(1)->StartCountdown, 0);
  EXPECT_NEAR(double(schedule.Get(2)->StartCountdown), 7 * kDaySeconds, 2);

  Play("skip 1w");
  EXPECT_EQ(PhaseOf(1), Ended);
  EXPECT_EQ(PhaseOf(2), Running);
}

}  // namespace
