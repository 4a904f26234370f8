#include "driver/Sight.h"
#include "engine/base/Acting.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct UnaskedScreenTest : VeteranTest {};

TEST_F(UnaskedScreenTest, WhatOpensByItselfTakesNoTouchMeantForWhatItCovers) {
  Vec2 middle = Screen::kDesign / 2;
  Play("wait 1\ntap MailBtn\nuntil \"Thanks for your help\"");
  EXPECT_FALSE(Pointer::IsStrayTap(middle));
  Play("tap CloseBtn\nwait 1\nopen EmailListUIContext\nuntil \"Thanks for your help\"");
  EXPECT_TRUE(Pointer::IsStrayTap(middle));
  Play("wait 0.6");
  EXPECT_FALSE(Pointer::IsStrayTap(middle));
}

struct KeysTest : NewPlayerTest {};

TEST_F(KeysTest, QuickKeysCountAsTapsAtOnePlaceAndSoBuyNothing) {
  Server().FirstPackId = Client().FirstPackId = 201;
  Play("give 10201 1000");
  {
    Acting acting(Acting::TapOn(Scene::Root()));  // an offer that opens by itself hears no keys
    UIManager::Instance().OpenScreen("BusinessFirstRechargeUIContext");
  }
  Pass(1);
  for (double pause : {0.4, 0.4, 0.6}) {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
    Pass(pause);
    EXPECT_EQ(WhyHidden("btnConfirm"), "");
  }
  Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
  Play("until RewardUIView");
  EXPECT_EQ(PlayerOnServer().Count(Props::StarDiamonds), 970);
}

}  // namespace
