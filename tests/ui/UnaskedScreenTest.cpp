#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "tests/Fixture.h"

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

}  // namespace
