#include <gmock/gmock.h>

#include "engine/render/Renderer.h"

namespace {

struct RendererTest : testing::Test {
  // A screen of 10 x 20 units on 20 x 40 pixels.
  std::unique_ptr<Renderer> renderer = MakeOffscreen(20, 40);
  DrawList list;

  void SetUp() override {
    if (!renderer) GTEST_SKIP() << "no driver for drawing without a display";
    list.size = {10, 20};
  }

  DrawCall& Add(Rect box, Color color, const Texture* texture = nullptr) {
    auto first = uint32_t(list.vertices.size());
    uint32_t packed = color.Packed();
    list.vertices.insert(list.vertices.end(), {{box.x, box.y, 0, 1, packed},
                                               {box.Right(), box.y, 1, 1, packed},
                                               {box.Right(), box.Top(), 1, 0, packed},
                                               {box.x, box.Top(), 0, 0, packed}});
    DrawCall call{.texture = texture, .firstIndex = uint32_t(list.indices.size()), .indexCount = 6};
    for (uint32_t corner : {0, 1, 2, 0, 2, 3}) list.indices.push_back(first + corner);
    list.calls.push_back(call);
    return list.calls.back();
  }

  Color At(Vec2 point) {
    renderer->Draw(list);
    Pixels read = renderer->Read({point.x, point.y, 0.5f, 0.5f});
    auto part = [&](int i) { return float(read.rgba.at(i)) / 255; };
    return {part(0), part(1), part(2), part(3)};
  }
};

MATCHER_P(Looks, color, Print(color)) {
  Color off = arg - color;
  *result_listener << Print(arg);
  return std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)}) < 0.01f;
}

const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, black{0, 0, 0};

TEST_F(RendererTest, BlendsBackToFrontWithTheOriginAtTheBottomLeft) {
  Add({0, 0, 5, 5}, red);
  Add({2, 0, 8, 2}, blue.WithAlpha(0.5f));
  EXPECT_THAT(At({1, 1}), Looks(red));
  EXPECT_THAT(At({3, 1}), Looks(Color{0.5f, 0, 0.5f}));
  EXPECT_THAT(At({8, 1}), Looks(Color{0, 0, 0.5f}));
  EXPECT_THAT(At({1, 18}), Looks(black));
}

}  // namespace
