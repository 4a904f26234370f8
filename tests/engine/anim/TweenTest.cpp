/*
 * Checks tweens of plain numbers, sequences built from them, the easing functions and curves, and
 * the route along a list of points. To makes a linear tween of the bar's fill, Fills runs frames
 * through Tweens::Update and gives the fill after each, and Hear makes callbacks that write to
 * heard. A tween moves only during an update or when it is finished by hand.
 */
#include <gmock/gmock.h>

#include "engine/anim/Tween.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;

struct Bar : Object {
  float fill = 0;
};

struct TweenTest : CleanTest {
  std::unique_ptr<Bar> bar = std::make_unique<Bar>();
  std::vector<std::string> heard;

  Tween To(float end, float seconds) {
    // The functions below hold the bare pointer, which works because a tween ends together with
    // its target.
    Bar* moved = bar.get();
    return Tween::To(
               moved, [=] { return moved->fill; }, [=](float fill) { moved->fill = fill; }, end,
               seconds)
        .Ease(Ease::Linear);
  }
  std::function<void()> Hear(std::string what) {
    return [=, this] { heard.push_back(what); };
  }
  // The fill after each of `count` frames.
  std::vector<float> Fills(int count, float frame) {
    std::vector<float> fills;
    while (count-- > 0) {
      Tweens::Update(frame);
      // Rounded to thousandths, so that the lists can be compared exactly.
      fills.push_back(std::round(bar->fill * 1000) / 1000);
    }
    return fills;
  }
};

TEST_F(TweenTest, ReadsItsStartAfterTheDelayAndReportsOnTheWay) {
  To(1, 0.2f).Delay(0.2f).OnStart(Hear("start")).OnStep(Hear("step")).OnComplete(Hear("complete"));
  Tweens::Update(0.1f);
  bar->fill = 0.5f;
  // The first of these frames ends the delay and reads 0.5 as the start, already with a step. The
  // way to 1 then takes two frames, which makes three steps.
  EXPECT_THAT(Fills(4, 0.1f), ElementsAre(0.5f, 0.75f, 1, 1));
  EXPECT_THAT(heard, ElementsAre("start", "step", "step", "step", "complete"));
}

TEST_F(TweenTest, ASequenceThatEndsAtOnceLeavesLaterTweensApart) {
  Tween::Sequence(bar.get()).Then(To(1, 1)).With(To(1, 1)).Stop();
  Tweens::Update(0.1f);
  Bar others[5];
  for (Bar& each : others)
    Tween::To(&each, [&] { return each.fill; }, [&](float fill) { each.fill = fill; }, 1, 0.1f);
  // Stopping the sequence ended its parts as well, and that must not reach tweens made later: each
  // of the five still arrives.
  Tweens::Update(0.2f);
  for (Bar& each : others) EXPECT_EQ(each.fill, 1);
}

TEST_F(TweenTest, LoopsInThreeWays) {
  struct Case {
    Loop loop;
    std::vector<float> fills;
  };
  // A turn takes two frames. At the end of a turn Restart already shows the start of the next one,
  // 0, and only the last turn stays at 1. Incremental begins each turn where the last ended, so
  // three turns reach 3.
  for (auto& [loop, fills] : {Case{Loop::Restart, {0.5f, 0, 0.5f, 0, 0.5f, 1, 1}},
                              Case{Loop::Yoyo, {0.5f, 1, 0.5f, 0, 0.5f, 1, 1}},
                              Case{Loop::Incremental, {0.5f, 1, 1.5f, 2, 2.5f, 3, 3}}}) {
    bar->fill = 0;
    To(1, 0.2f).Loops(3, loop).OnComplete(Hear("complete"));
    EXPECT_EQ(Fills(7, 0.1f), fills) << int(loop);
  }
  EXPECT_EQ(heard.size(), 3u);
}

TEST_F(TweenTest, LastStartedWinsAndStandsStillWithTheGame) {
  To(1, 1);
  To(-1, 0.2f);
  EXPECT_THAT(Fills(2, 0), ElementsAre(0, 0));
  // The later tween reads its start after the earlier one has moved in the same frame: halfway
  // from 0.1 to -1 is -0.45. Once it is over, the earlier one shows again at 0.3.
  EXPECT_THAT(Fills(3, 0.1f), ElementsAre(-0.45f, -1, 0.3f));
}

TEST_F(TweenTest, StopsWhereItStandsOrAtTheEnd) {
  Tween stopped = To(1, 1).OnComplete(Hear("stopped"));
  Tweens::Update(0.25f);
  stopped.Stop();
  EXPECT_THAT(Fills(1, 0.25f), ElementsAre(0.25f));

  Tween finished = To(1, 1).Delay(1).Loops(-1, Loop::Yoyo).OnComplete(Hear("finished"));
  // Finish skips the delay and the endless loops and goes to the end value. The second call does
  // nothing, so "finished" is heard once.
  finished.Finish();
  finished.Finish();
  EXPECT_EQ(bar->fill, 1);

  To(5, 1).OnComplete(Hear("all"));
  // Like Stop, leaves the value where it is and calls no OnComplete.
  Tweens::StopAll(bar.get());
  EXPECT_THAT(Fills(1, 2), ElementsAre(1));
  EXPECT_THAT(heard, ElementsAre("finished"));
  EXPECT_FALSE(stopped.Running() || finished.Running());
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget) {
  Tween tween = To(1, 0.1f).OnStart(Hear("start")).OnComplete(Hear("complete"));
  // Destroys the target before the first update, so not even OnStart is called.
  bar = nullptr;
  Tweens::Update(1);
  EXPECT_FALSE(tween.Running());
  EXPECT_THAT(heard, ElementsAre());
}

TEST_F(TweenTest, CallbacksMayStopAndStartTweens) {
  Tween tween = To(1, 0.2f);
  tween.OnStep([&] {
    heard.push_back("step");
    if (heard.size() == 1) {
      tween.Stop();
      // Tweens started during an update wait for the next one: this frame ends at 0.5, and in the
      // next the last of the hundred leaves 99. With the one step that makes 101 entries.
      for (int i = 0; i < 100; ++i) To(float(i), 0).OnComplete(Hear("done"));
    }
  });
  EXPECT_THAT(Fills(2, 0.1f), ElementsAre(0.5f, 99));
  EXPECT_EQ(heard.size(), 101u);
}

TEST_F(TweenTest, SequencePlaysPartsInTurnAndStartsOver) {
  float side = 0;
  auto moveSide =
      Tween::To(bar.get(), [&] { return side; }, [&](float value) { side = value; }, 1, 0.1f);
  // A turn takes 0.4 s: 0.1 up with the side beside it, 0.1 of waiting and 0.2 down to 0.5. The
  // fourth frame ends the first turn and already shows the start of the second, 0.
  Tween::Sequence(bar.get())
      .Then(To(1, 0.1f).OnComplete(Hear("up")))
      .With(moveSide)
      .Wait(0.1f)
      .Then(To(0.5f, 0.2f))
      .Loops(2)
      .OnComplete(Hear("complete"));
  EXPECT_THAT(Fills(5, 0.1f), ElementsAre(1, 1, 0.75f, 0, 1));
  EXPECT_EQ(side, 1);
  EXPECT_THAT(Fills(4, 0.1f), ElementsAre(1, 0.75f, 0.5f, 0.5f));
  EXPECT_THAT(heard, ElementsAre("up", "up", "complete"));
}

TEST(Curve, IsWrittenAsAnEaseOrAsKeys) {
  Curve curve;
  EXPECT_FLOAT_EQ(curve.At(0.5f), 0.75f);  // ends gently unless told otherwise
  // A key is a time and a value, then either an ease or two slopes. The -2 is the slope on arrival
  // at the last key, which lifts the middle of that stretch from 0.5 to 0.625.
  ASSERT_TRUE(Parse("0,0 0.5,1 1,0,-2,0", curve));
  EXPECT_EQ(Print(curve), "0,0 0.5,1 1,0,-2,0");
  // Outside its keys a curve holds the first or the last value.
  EXPECT_FLOAT_EQ(curve.At(-1), 0);
  EXPECT_FLOAT_EQ(curve.At(0.25f), 0.5f);
  EXPECT_FLOAT_EQ(curve.At(0.75f), 0.625f);
  EXPECT_FLOAT_EQ(curve.At(2), 0);
  ASSERT_TRUE(Parse("1,1 3,2,Linear", curve));
  EXPECT_EQ(Print(curve), "1,1 3,2,Linear");
  EXPECT_FLOAT_EQ(curve.At(1.5f), 1.25f);
  ASSERT_TRUE(Parse("OutBack", curve));
  EXPECT_EQ(Print(curve), "OutBack");
  // Among those refused are an unknown ease, two keys at one time, a key without a value and a
  // single slope without its partner.
  for (auto text : {"", "OutBlack", "0,0 0,1", "0 1", "0,0,1", "0,0,", "0,0,Linear,1"})
    EXPECT_FALSE(Parse(text, curve)) << text;
}

TEST(Ease, EveryOneRunsFromNothingToAll) {
  // Goes by number up to InOutBounce, so an ease placed after it would not be tried.
  for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
    Ease ease = Ease(i);
    EXPECT_EQ(Eased(ease, 0), 0);
    EXPECT_EQ(Eased(ease, 1), 1);
    EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.002f) << i;  // without a jump
    EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.002f) << i;
  }
  EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
  EXPECT_LT(Eased(Ease::InBack, 0.3f), 0);
}

TEST(TweenRoute, RunsThroughItsPointsAtAnEvenPace) {
  TweenRoute route;
  route.Reset(3);
  route.Point(1) = {3, 0};
  route.Point(2) = {3, 1};
  route.Lay(false);
  // Places go by length, not by number of points: the legs are 3 and 1 long, so half the way is 2
  // along the first, and point 1 is reached at 0.75.
  EXPECT_EQ(route.At(0.5f), Vec3(2, 0));
  EXPECT_EQ(route.PointAt(0.74f), 0);
  EXPECT_EQ(route.PointAt(0.75f), 1);
  route.Lay(true);
  EXPECT_LT(route.At(0.6f).y, 0);  // swings out before the turn
  EXPECT_EQ(route.At(1), Vec3(3, 1));
  EXPECT_EQ(route.PointAt(1), 2);
}

TEST_F(TweenTest, MovesNumbersOfEveryType) {
  auto check = [&](auto middle, auto end) {
    // The tween refers to this local value, so it has to be over before check returns.
    decltype(end) value = 0;
    Tween::To(
        bar.get(), [&] { return value; }, [&](decltype(end) now) { value = now; }, end, 1)
        .Ease(Ease::Linear);
    Tweens::Update(0.5f);
    EXPECT_EQ(value, middle);
    Tweens::Update(0.5f);
    EXPECT_EQ(value, end);
  };
  check(50, 100);
  // Too large for a float to hold exactly, so the halfway value would be off if it were computed
  // in one.
  check(int64_t(61728394506), int64_t(123456789012));
  check(0.05, 0.1);
}

TEST_F(TweenTest, MayBeFinishedFromItsOwnStep) {
  Tween tween = To(1, 1).OnComplete(Hear("complete"));
  // Finishing inside a step must neither step again without end nor complete twice.
  tween.OnStep([&] { tween.Finish(); });
  EXPECT_THAT(Fills(2, 0.1f), ElementsAre(1, 1));
  EXPECT_THAT(heard, ElementsAre("complete"));
}

TEST_F(TweenTest, AYoyoSequenceRunsBackwardsEverySecondTurn) {
  Tween::Sequence(bar.get())
      .Then(To(2, 0.2f))
      .Then(To(10, 0.2f).OnComplete(Hear("top")))
      .Loops(3, Loop::Yoyo);
  EXPECT_THAT(Fills(12, 0.1f), ElementsAre(1, 2, 6, 10, 6, 2, 1, 0, 1, 2, 6, 10));
  // Told on the two forward turns, but not when the second turn runs back through that part.
  EXPECT_THAT(heard, ElementsAre("top", "top"));
}

}  // namespace
