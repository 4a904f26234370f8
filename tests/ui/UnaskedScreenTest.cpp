#include <fmt/format.h>

#include "data/Editing.h"
#include "driver/Sight.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "foundation/GameEventDef.h"
#include "progress/guide/GuideManager.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/KeyActions.h"
#include "ui/UIManager.h"

namespace {

struct UnaskedScreenTest : VeteranTest {};

TEST_F(UnaskedScreenTest, WhatOpensByItselfTakesNoTouchMeantForWhatItCovers) {
  Vec2 middle = Screen::kDesign / 2;
  Play("wait 1\ntap MailBtn\nuntil \"Thanks for your help\"");
  EXPECT_FALSE(Pointer::IsStrayTap(middle));
  Play("tap CloseBtn\nwait 1\nopen EmailListUIContext\nuntil \"Thanks for your help\"");
  EXPECT_TRUE(Pointer::IsStrayTap(middle));
  KeyActions::GoBack();
  Play("wait 0.6\nuntil \"Thanks for your help\" 0");
  EXPECT_FALSE(Pointer::IsStrayTap(middle));
  KeyActions::GoBack();
  Play("gone \"Thanks for your help\" 0.5");
}

TEST_F(UnaskedScreenTest, WhatATapOpensTakesNoTouchBeforeItsFirstPicture) {
  Play("wait 1\ntap MailBtn");
  ASSERT_TRUE(PassUntil([] { return Scene::Find("EmailListUIView"); }, 1));
  EXPECT_TRUE(Pointer::IsStrayTap(Screen::kDesign / 2));
  Pass(0.1);
  EXPECT_FALSE(Pointer::IsStrayTap(Screen::kDesign / 2));
}

// Such as the end of a fight.
TEST_F(UnaskedScreenTest, WhatComesLongAfterItsTapIsUnexpectedToo) {
  Play("wait 1");
  for (double late : {0.5, 10.}) {
    SCOPED_TRACE(late);
    Cause tap = Acting::TapOn(Scene::Find("MailBtn")->Get<Button>());
    Pass(late);
    {
      Acting acting(tap);
      UIManager::Instance().OpenScreen("EmailListUIContext");
    }
    Play("until EmailListUIView\nwait 0.3");
    EXPECT_EQ(Pointer::IsStrayTap(Screen::kDesign / 2), late > 1);
    Pass(0.4);
    EXPECT_FALSE(Pointer::IsStrayTap(Screen::kDesign / 2));
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(UnaskedScreenTest, WhatClosesByItselfLeavesNoTapToWhatItCovered) {
  enum Reason { Itself, LateReply, Back };
  const struct {
    double afterTap;
    Reason reason;
    bool holds;
  } cases[] = {
      {0.5, Itself, false}, {1.5, Itself, true}, {1.5, LateReply, true}, {1.5, Back, false}};
  for (auto& each : cases) {
    Play("wait 1\ntap MailBtn\nuntil EmailListUIView");
    Cause tap = Acting::TapOn(Scene::Root());
    Pass(each.afterTap);
    if (each.reason == Back) {
      KeyActions::GoBack();
    } else {
      Acting acting(each.reason == LateReply ? tap : Cause());
      UIManager::Instance().RemoveAll();
    }
    Pass(0.2);
    EXPECT_EQ(Pointer::IsStrayTap(Screen::kDesign / 2), each.holds);
    Pass(0.1);
    EXPECT_FALSE(Pointer::IsStrayTap(Screen::kDesign / 2));
  }
}

// Its pictures may take long to come.
TEST_F(UnaskedScreenTest, BackLeavesWhatATapHasOpenedAlsoBeforeItsFirstPicture) {
  Play("wait 1\ntap MailBtn");
  ASSERT_TRUE(PassUntil([] { return Scene::Find("EmailListUIView"); }, 1));
  KeyActions::GoBack();
  EXPECT_FALSE(FindVisible("EmailListUIView"));
}

// A tap may have begun what leads there, but the player has been doing something else since.
TEST_F(UnaskedScreenTest, WhatATapLeadsToInPassingTakesNoSuchTouchEither) {
  const struct {
    const char* screen;
    std::function<void()> tap;
  } cases[] = {{"LevelRewardUIView",
                [] {
                  ++EditPlayer().GameData->Level;
                  Events.Raise(GameEventDef::EVENT_GAME_LEVEL);
                }},
               // The automatic mode has run out of drumsticks.
               {"BackpackPropsGuideUIView", [] { GuideHooks::SwitchAutoForging(true); }}};
  Play("give 10003 -5000\nwait 1");
  for (auto& each : cases) {
    {
      Acting acting(Acting::TapOn(Scene::Root()));
      each.tap();
    }
    Play(std::string("until ") + each.screen);
    EXPECT_TRUE(Pointer::IsStrayTap(Screen::kDesign / 2)) << each.screen;
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

// Whatever moment the tap hits. A question that something else has closed comes again a second
// later, and one that has made way when the player is back.
TEST_F(UnaskedScreenTest, NoQuestionCoversThePageThatATapIsOpening) {
  auto& screens = UIManager::Instance();
  auto isAsked = [] { return FindVisible("ChestOpenUIView"); };
  Vec2 strike = TouchPoint("Egg");
  for (; Sent("BuildEquipment").empty(); Pass(0.3)) TapNow(strike);
  Play("server delay GetAdventureLevelInfo 0.2");
  const std::pair<const char*, const char*> pages[] = {
      {"RoleInfoBtn", "DragonMasterMainUIContext"},
      {"BackpackBtn", "BackpackUIContext"},
      {"MailBtn", "EmailListUIContext"},
      {"AdventureBtn", "AdventureCurtainUIContext"}};
  for (int frames : {60, 10})
    for (double touch : {0., 0.1})
      for (auto [button, page] : pages) {
        App().SetFramesPerSecond(frames);
        int taps = 0;
        for (double wait = 0.7;; wait += 1. / frames, ++taps) {
          SCOPED_TRACE(
              fmt::format("{} after {:.3f} s for {} s at {}", button, wait, touch, frames));
          ASSERT_TRUE(PassUntil(isAsked));
          screens.RemoveAll();
          Pass(wait);
          if (isAsked()) break;
          Vec2 place = TouchPoint(button);
          App().Send({.kind = InputEvent::Kind::Down, .position = place});
          if (touch > 0) Pass(touch);
          App().Send({.kind = InputEvent::Kind::Up, .position = place});
          Pass(1);
          ASSERT_TRUE(screens.TopScreen());
          EXPECT_EQ(screens.TopScreen()->Class().name, page);
          EXPECT_TRUE(KeyActions::GoBack());
          EXPECT_FALSE(screens.TopScreen());
        }
        EXPECT_GE(taps, 0.3 * frames) << button;
      }
}

}  // namespace
