#include "driver/Sight.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Screen.h"
#include "features/opening/MovieGuideManager.h"
#include "foundation/ConfigManager.h"
#include "progress/guide/MovieGuideMessageUI.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Fixture.h"

namespace {

struct OpeningTest : GameTest {
  void LogIn() {
    Play(R"(until AccountInput
            type AccountInput "ann"
            tap AgreeCheckbox
            tap LoginBtn)");
  }
  static int64_t Health() {
    return Scene::Find("monsterHpBar")->Get<HealthBarUI>()->getCurrentHp();
  }
  // Taps without waiting until the tap counts.
  void TapHastily(Vec2 at) {
    TapNow(at);
    Pass(0.15);
  }
};

TEST_F(OpeningTest, ABriskPlayerIsThroughInAboutAMinuteAndSeesItOnlyOnce) {
  Launch({.save = TempFolder()});
  LogIn();
  Play("until MovieScene");
  double start = Time::Game();
  std::vector<std::string> lines;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name.ends_with("_guest_tutorial")) lines.push_back(name[0] + values.Get("tutorial_id"));
  });
  Play("always tap StorySkipBtn\nalways tap FightBtn\nuntil DogImage 60\nnever tap FightBtn");
  EXPECT_EQ(Preferences::GetInt("COMPLETE_MOVIE"), 0);
  Play("until RoleNameInputField");
  EXPECT_LT(Time::Game() - start, 70);
  ASSERT_EQ(lines.size(), 20u);
  for (size_t i = 0; i < lines.size(); ++i)
    EXPECT_EQ(lines[i], fmt::format("{}9999_{}", i % 2 ? 'c' : 's', i / 2 + 1));

  Launch({.save = TempFolder()});
  Play("until LoginUI\nalways tap LoginBtn while AccountInput");
  Play("always tap ServerMessageBtn\nuntil RoleNameInputField 8");
  EXPECT_NE(Scene::Name(), "MovieScene");
  Quit();
}

TEST_F(OpeningTest, WhoeverIsCalledAwayTwiceIsAskedForHisNameNext) {
  Launch({.save = TempFolder()});
  LogIn();
  Play("until MovieScene");
  for (auto* next : {"MovieScene", "RoleNameInputField"}) {
    Launch({.save = TempFolder()});
    Play("until ServerMessageBtn\ntap ServerMessageBtn");
    Play(fmt::format("until {} 8", next));
  }
  Quit();
}

TEST_F(OpeningTest, ALineIgnoresTheFirstHalfSecondThenIsCompletedThenClosed) {
  LogIn();
  Play("until StoryText\nwait 0.3");
  TapHastily(Screen::kDesign / 2);
  Play("wait 0.3");
  EXPECT_LT(TextOn(*FindVisible("StoryText")).size(), 10u);
  Play(R"(tap StorySkipBtn
          expect StoryText "let Lark go!"
          tap StorySkipBtn
          until RightPersonName 0.2)");
  EXPECT_FALSE(FindVisible("LeftPersonName"));
}

TEST_F(OpeningTest, NobodyFightsWhileTheMonsterSpeaksAndHeHealsAfterwards) {
  LogIn();
  Play("always tap StorySkipBtn\nuntil hintText\nnever tap StorySkipBtn\nuntil manDamageText 4");
  EXPECT_EQ(Health(), OpeningFight::MAX_HP_MONSTER);
  Play("always tap FightBtn\nuntil StoryText\nnever tap FightBtn\nwait 0.8");
  EXPECT_EQ(Health(), OpeningFight::MAX_HP_MONSTER - 11 * 99999);
  EXPECT_FALSE(Scene::Find("FightBtn")->Get<Button>()->Interactable());
  EXPECT_FALSE(PassUntil([] { return FindVisible("manDamageText"); }, 7));
  Play("always tap StorySkipBtn\nuntil hintText");
  EXPECT_EQ(Health(), OpeningFight::MAX_HP_MONSTER);
}

TEST_F(OpeningTest, EachCalmTapIsABlowWhateverTheMonsterDoes) {
  LogIn();
  Play("always tap StorySkipBtn\nuntil hintText\nnever tap StorySkipBtn");
  for (int blow = 1; blow <= 10; ++blow) {
    Play("tap FightBtn\nwait 0.9");
    EXPECT_EQ(Health(), OpeningFight::MAX_HP_MONSTER - blow * 99999);
  }
}

TEST_F(OpeningTest, BlowsThatComeTooLateDoNotCloseWhatTheMonsterSays) {
  LogIn();
  Play("always tap StorySkipBtn\nuntil hintText\nnever tap StorySkipBtn");
  Vec2 thumb = TouchPoint("FightBtn");
  int blows = 0;
  for (; !FindVisible("StoryText") && blows < 100; ++blows) TapHastily(thumb);
  EXPECT_GT(blows, 10);
  for (int i = 0; i < 8; ++i) TapHastily(thumb);
  EXPECT_TRUE(FindVisible("StoryText"));
  for (int i = 0; i < 2; ++i) {
    Pass(0.5);
    TapHastily(thumb);
  }
  EXPECT_FALSE(FindVisible("StoryText"));
}

TEST_F(OpeningTest, AFingerThatNeverRestsSeesEachLineWholeAndGetsThrough) {
  enum Way { Thumb, Space };
  constexpr std::pair<Way, double> cases[] = {{Thumb, 0.2}, {Thumb, 0.4}, {Space, 0.2}};
  for (auto [way, pause] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", way == Space ? "Space" : "thumb", pause));
    Launch();
    LogIn();
    Play("until StoryText");
    Vec2 thumb = ScreenRect(*Scene::Find("FightBtn")).Center();
    std::map<std::string, double> secondsWhole;  // of each line
    auto isThrough = [&] {
      Node* line = FindVisible("StoryText");
      if (line && line->GetInParents<MovieGuideMessageUI>()->IsTextEffectFinish())
        secondsWhole[TextOn(*line)] += Time::RealDelta();
      return FindVisible("RoleNameInputField") != nullptr;
    };
    double end = Time::Real() + 150;
    do {
      if (way == Space) App().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
      if (way == Thumb) TapNow(thumb);
    } while (!PassUntil(isThrough, pause) && Time::Real() < end);
    EXPECT_LT(Time::Real(), end);
    EXPECT_EQ(secondsWhole.size(), 8u);
    for (auto& [line, seconds] : secondsWhole) EXPECT_GT(seconds, 0.8) << line;
  }
}

TEST_F(OpeningTest, MissingLinesAreLoggedAndPassedOver) {
  Play("until AccountInput");
  ConfigManager::ReadText = [read = ConfigManager::ReadText](const std::string& table) {
    return table.find("PreGuideConfig") == table.npos ? read(table) : "[]";
  };
  ExpectError("Conversation table id not found:");
  LogIn();
  Play("until MovieScene\nalways tap FightBtn\nuntil RoleNameInputField 70");
}

TEST_F(OpeningTest, ALostConnectionDoesNotInterruptIt) {
  LogIn();
  Play(R"(until StoryText
          server disconnect HeartCheck 1
          always tap StorySkipBtn
          always tap FightBtn
          until DogImage 70
          never tap FightBtn
          until RoleNameInputField
          wait 1.2
          tap LoginBtn
          until MainScene 5)");
}

}  // namespace
