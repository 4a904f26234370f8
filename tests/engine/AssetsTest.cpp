#include <gmock/gmock.h>

#include "engine/assets/Assets.h"

namespace {

TEST(Assets, OpensTheRealPackage) {
  Assets::Open("build/package");
  SpriteRef button = Assets::Sprite("button_primary");
  ASSERT_TRUE(button);
  EXPECT_EQ(button->size, (Vec2{160, 112}));
  EXPECT_THAT(button->border, testing::ElementsAre(44, 50, 44, 42));
  DrawList list;
  list.calls.push_back({button->texture.get()});
  Assets::Prepare(list, true);
  EXPECT_EQ(button->texture->pixels.size(),
            size_t(button->texture->width) * button->texture->height * 4);
}

}  // namespace
