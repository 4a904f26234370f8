/*
 * Checks how durations, timestamps, dates and spans of the day are put into words or compared. The
 * durations need no clock, while the tests on TimesTest share a fixed time and time zone, from
 * which their expected values are worked out.
 */
#include <gmock/gmock.h>

#include "engine/base/Texts.h"
#include "foundation/utils/Times.h"
#include "tests/Clock.h"
#include "tests/Fixture.h"

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour;

TEST(Durations, AreWrittenForPlayers) {
  // The clock lets hours run past 24, while the format turns to days and whole hours after one day
  // and drops hours that are zero. 200,000 seconds are 55:33:20, or 2 days and 7 hours. Exactly
  // one day still counts as 1 day, and one second more as 2 days.
  const struct {
    int64_t seconds;
    const char *clock, *format, *days;
  } cases[] = {
      {59, "00:59", "00:59", "1 day"},          {3599, "59:59", "59:59", "1 day"},
      {3600, "01:00:00", "01:00:00", "1 day"},  {kDay, "24:00:00", "24:00:00", "1 day"},
      {kDay + 1, "24:00:01", "1d", "2 days"},   {2 * kDay, "48:00:00", "2d", "3 days"},
      {200'000, "55:33:20", "2d 7h", "3 days"}, {360'000, "100:00:00", "4d 4h", "5 days"},
  };
  for (auto& each : cases) {
    EXPECT_EQ(Utils::TimeToString(each.seconds), each.clock);
    EXPECT_EQ(Utils::GetTimeFormat(each.seconds), each.format);
    EXPECT_EQ(Utils::GetSimpleDataFormat(each.seconds), each.days);
  }
}

// On 10 March 2026 at 10:45 in a time zone three hours ahead.
struct TimesTest : CleanTest {
  static constexpr int64_t now = 1773128700;

  TimesTest() {
    // In this POSIX notation the sign counts westward, so minus three lies ahead of UTC.
    ChooseTimeZone("UTC-3");
    // The last millisecond of the second shows whether fractions are cut. Rounded up, 59 seconds
    // ago would already be a minute.
    Time::SetUnixMilliseconds(now * 1000 + 999);
  }
};

TEST_F(TimesTest, TellsWhenSomethingWas) {
  // The difference goes by elapsed time, the label by the calendar. Eleven hours before 10:45 is
  // 23:45 of the day before, hence Yesterday. A time in the future is Just now, and its label is
  // empty once it lies a day ahead.
  const struct {
    int64_t time;
    const char *difference, *label;
  } cases[] = {
      {now + 60, "Just now", "10:46"},
      {now - 59, "Just now", "10:44"},
      {now - 60, "1 min ago", "10:44"},
      {now - kHour, "1 h ago", "09:45"},
      {now - 11 * kHour, "11 h ago", "Yesterday"},
      {now - 2 * kDay, "2 d ago", "2 days ago"},
      {now - 9 * kDay, "9 d ago", "3+ days ago"},
      {now + kDay, "Just now", ""},
  };
  for (auto& each : cases) {
    EXPECT_EQ(Utils::GetTimeDifference(each.time), each.difference);
    EXPECT_EQ(Utils::CompareTimestamps(each.time), each.label);
  }
  // Zero means that the player is present, not a moment in 1970.
  EXPECT_EQ(Utils::GetTimeDifference(0), "Online");
}

TEST_F(TimesTest, WritesDatesThatCannotBeMisread) {
  DateTime time = Utils::ConvertToDateTime(now);
  // With the month as a word, day and month can't be taken for each other.
  EXPECT_EQ(Utils::DateText(time), "10 Mar 2026");
  Texts::Select("zh");
  EXPECT_EQ(Utils::DateText(time), "2026年3月10日");
  // The selected language is shared, so it is put back.
  Texts::Select("en");
}

TEST_F(TimesTest, CountsDaysByTheLocalCalendar) {
  // The start of 10 March in local time.
  int64_t midnight = now - 10 * kHour - 45 * 60;
  EXPECT_FALSE(Utils::IsNextDay(midnight, 1));
  // One second before midnight belongs to the day before, though less than eleven hours have
  // passed.
  EXPECT_TRUE(Utils::IsNextDay(midnight - 1, 1));
  EXPECT_FALSE(Utils::IsNextDay(midnight - 1, 2));
  EXPECT_EQ(Utils::GetDaysInterval(midnight - 1), 1);
  // The interval has no sign: two days ahead also gives 2.
  EXPECT_EQ(Utils::GetDaysInterval(midnight + 2 * kDay), 2);
  EXPECT_EQ(Utils::GetNowTimeTill2400(), midnight + kDay - now);
  EXPECT_EQ(Utils::GetTimeStringWithFormat(now, "yyyy/MM/dd HH:mm"), "2026/03/10 10:45");
  // The local clock's 10:45 is taken as if it were UTC, which is three hours later than the real
  // moment.
  EXPECT_EQ(Utils::GetLongTimeStampUTC(Utils::ConvertToDateTime(now)), now + 3 * kHour);
}

TEST_F(TimesTest, KnowsSpansOfTheDay) {
  using Clock = std::array<int32_t, 2>;
  // It is 10:45 here. The end is exclusive: a span up to 10:45 is over, one up to 10:46 is not.
  const struct {
    Clock begin, end;
    bool inside;
  } cases[] = {
      {{10, 0}, {10, 30}, true},  // the hour of the beginning has no end
      {{10, 46}, {12, 0}, false}, {{9, 50}, {11, 0}, true}, {{9, 50}, {10, 45}, false},
      {{9, 50}, {10, 46}, true},  {{8, 0}, {9, 0}, false},  {{11, 0}, {12, 0}, false},
      {{22, 0}, {10, 50}, false},  // a span doesn't reach over midnight
  };
  for (auto& each : cases) EXPECT_EQ(Utils::checkNowInBetween(each.begin, each.end), each.inside);
}

}  // namespace
