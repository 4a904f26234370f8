#include "driver/ButtonWatch.h"
#include "driver/Monkey.h"
#include "driver/Reset.h"
#include "driver/Sight.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Views.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

namespace {

class TrapUIView : public UIView {
  COMPONENT(TrapUIView, UIView)
};
SCREEN(TrapUI, .Layer = UILayer::Top, .AssetKey = "TrapUIView")
SCREEN_SOURCE(TrapUI)

struct MonkeyTest : GameTest {
  // Opens a screen that covers everything and can't be closed, and returns its one button.
  Button* OpenTrap() {
    Play("start new");
    Views::Define("TrapUIView", R"(<View><Image anchor="fill">
      <Image name="Lever" anchor="top left" width="20" height="20"><_Button/></Image>
      <Node name="Mark" anchor="fill"><_ChosenMark/></Node></Image></View>)");
    Play("open TrapUIContext\nuntil Lever");
    return UIManager::Instance().Get<TrapUIContext>()->View()->node->GetInChildren<Button>();
  }
  void ExpectFailure(const char* steps, const char* part, const char* otherPart) {
    using namespace testing;
    EXPECT_THAT([&] { Play(steps); },
                ThrowsMessage<std::runtime_error>(AllOf(HasSubstr(part), HasSubstr(otherPart))));
  }
};

TEST_F(MonkeyTest, FailsInADeadEnd) {
  OpenTrap();
  ExpectFailure("monkey 1", "no control leads back", "[TrapUIContext] open");
}

TEST_F(MonkeyTest, FailsOnAnErrorAndTellsHowItGotThere) {
  OpenTrap()->OnClick([] { Log::Error("the lever broke"); });
  ExpectFailure("monkey 50 7", "the lever broke", "of seed 7");
}

TEST_F(MonkeyTest, FindsAButtonThatDoesNothing) {
  Button* lever = OpenTrap();
  Pass(1);
  Vec2 at = TouchPoint("Lever");
  ButtonWatch watch(Pilot());
  for (int i = 0; i < 3; ++i) watch.Touch(at);
  EXPECT_THAT(watch.FindSilentButtons(), testing::IsEmpty()) << "it is the current choice";
  FindVisible("Mark")->SetActive(false);
  for (int i = 0; i < 3; ++i) watch.Touch(at);
  EXPECT_THAT(watch.FindSilentButtons(), testing::ElementsAre(testing::EndsWith("/Lever")));
  lever->OnClick([] { Toast::ShowToast("It is stuck"); });
  watch.Touch(at);
  EXPECT_THAT(watch.FindSilentButtons(), testing::IsEmpty());
}

TEST_F(MonkeyTest, GivesUpAnEventThatCannotBeDoneButFailsOnOneThatLogsAnError) {
  using namespace testing;
  Play("start new");
  int64_t before = Time::UnixSeconds();
  RunMonkey(Pilot(), 1, 1, {"skip 1d; tap NoSuchButton"});
  EXPECT_GE(Time::UnixSeconds() - before, 86'400);
  EXPECT_THAT([&] { RunMonkey(Pilot(), 1, 1, {"server nonsense"}); },
              ThrowsMessage<std::runtime_error>(HasSubstr("no such fault")));
}

TEST_F(MonkeyTest, ALongRunReachesScreensAndRepeatsWithItsSeed) {
  auto play = [this] {
    Quit();
    Preferences::Open("");
    StartAtFixedDate();
    Random::Seed(0);
    Play("start veteran");
    EXPECT_GE(RunMonkey(Pilot(), 500, 1).size(), 3u);
    return std::to_string(Time::Frame()) + std::to_string(Client().GameData->TotalExp);
  };
  std::string first = play();
  EXPECT_EQ(play(), first);
}

TEST_F(MonkeyTest, LongRunsOfANewPlayerAndOfTheVeteranOnABadNetwork) {
  Play("start new\nmonkey 1000");
  Launch();
  Play(R"(start veteran
          monkey 1000
          server refuse 5%
          server delay 1 5%
          server drop 2%
          monkey 1000)");
}

}  // namespace
