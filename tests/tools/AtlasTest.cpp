/*
 * Arranges one picture at a time, from a single pixel to a strip 500 times as long as wide, and
 * checks that it lies within the one page.
 */
#include <gtest/gtest.h>

#include "tools/pack/Atlas.h"

namespace {

TEST(AtlasTest, FindsRoomForASinglePictureOfAnyShape) {
  for (auto [width, height] : {std::pair{194, 58}, {1000, 2}, {2, 1000}, {1, 1}}) {
    Picture picture;
    picture.Resize(width, height);
    Atlas atlas = Arrange({PictureGroup{&picture}}, 1);
    ASSERT_EQ(atlas.pages.size(), 1u);
    auto& place = atlas.places.at(&picture);
    EXPECT_LE(place.x + width, atlas.pages[0].width);
    EXPECT_LE(place.y + height, atlas.pages[0].height);
  }
}

}  // namespace
