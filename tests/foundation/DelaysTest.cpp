/*
 * Covers delayed and repeated calls, reading vectors, converting points and keeping a node on
 * screen. Timed calls hang on a host component and run only as frames pass, so the tests advance
 * frames through CallsAfter.
 */
#include "engine/base/Time.h"
#include "engine/ui/Text.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Points.h"
#include "tests/engine/UiTest.h"

namespace {

struct DelaysTest : UiTest {
  Component* host = Show<Text>("<Text/>");
  int calls = 0;

  int CallsAfter(double seconds) {
    Frame(seconds);
    // Hands back the count and resets it, so each check sees only its own frame.
    return std::exchange(calls, 0);
  }
};

TEST_F(DelaysTest, ACallWaitsForItsTimeInTheGame) {
  Utils::DelayInvoke(host, 0, [&] { ++calls; });
  EXPECT_EQ(calls, 0);
  EXPECT_EQ(CallsAfter(0.1), 1);
  Utils::DelayInvoke(host, 1, [&] { ++calls; });
  // Delays follow scaled time: five seconds at scale 0 add nothing, and the call still needs its
  // full second afterwards.
  Time::SetScale(0);
  EXPECT_EQ(CallsAfter(5), 0);
  Time::SetScale(1);
  EXPECT_EQ(CallsAfter(0.5), 0);
  EXPECT_EQ(CallsAfter(0.5), 1);
}

TEST_F(DelaysTest, RepeatedCallsBeginAtOnceAndEndWithTheirHost) {
  Utils::RepeatInvoke(host, [&] { ++calls; }, 1);
  EXPECT_EQ(calls, 1);
  calls = 0;
  EXPECT_EQ(CallsAfter(0.5), 0);
  EXPECT_EQ(CallsAfter(0.5), 1);
  host->node->SetActive(false);
  EXPECT_EQ(CallsAfter(1), 0);
}

TEST_F(DelaysTest, ReadsVectorsOfThreeNumbers) {
  for (auto* text : {"(1.5, 2, 3)", "1.5,2,3", " ((1.5,2 ,3))"})
    EXPECT_EQ(Utils::ToVector3(text), Vec3(1.5f, 2, 3)) << text;
  // Too few or too many numbers, or letters, give the zero vector.
  for (auto* text : {"", "1,2", "1,2,3,4", "a,b,c"})
    EXPECT_EQ(Utils::ToVector3(text), Vec3()) << text;
}

TEST_F(DelaysTest, ConvertsPoints) {
  auto* camera = Node::Make("Camera")->Add<Camera>();
  camera->SetMain(true);
  camera->node->SetPosition({1, 0, -10});
  Vec3 point{1, 0, 2}, middle = Utils::ToScreenPoint(point);
  // The point shares the camera's x and y, so it lands mid-screen. Its depth is 2 - (-10) = 12,
  // which the way back needs.
  EXPECT_EQ(middle, Vec3(Screen::Size() / 2, 12));
  EXPECT_EQ(Utils::ToWorldPoint(middle, middle.z), point);
  EXPECT_NEAR(Utils::WorldToScreenPoint(screen->Get<Canvas>(), {1, 0}).x, 192, 0.01);
  // The point is projected onto the segment, 3 of 4 along, and its height of 9 does not matter.
  EXPECT_FLOAT_EQ(Utils::Vector3InverseLerp({0, 0}, {4, 0}, {3, 9}), 0.75f);
}

TEST_F(DelaysTest, BringsWhatSticksOutBackOntoTheScreen) {
  Node* tip = Node::Make("tip", screen);
  tip->MakeRect();
  tip->SetSize({200, 100});
  // Half the tip's size stays inside: 440 + 100 = 540 and -910 - 50 = -960.
  for (auto [from, to] :
       {std::pair{Vec2{700, 0}, Vec2{440, 0}}, {{0, -2000}, {0, -910}}, {{9, 9}, {9, 9}}}) {
    tip->SetAnchoredPosition(from);
    Utils::FixInScreen(tip);
    EXPECT_EQ(tip->AnchoredPosition(), to);
  }
}

}  // namespace
