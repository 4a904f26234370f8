/*
 * Draws small lists without a display and compares single pixels with the expected colours. Add
 * appends a rectangle to a list, and At draws the fixture's whole list again before it reads one
 * point, so each check by At is also another draw. Tests about reuse, merging or loss of textures
 * rely on these repeated draws. Lists hold plain pointers to textures and still pictures, which
 * must outlive the draws that use them.
 */
#include <GLES2/gl2.h>
#include <gmock/gmock.h>
#include <png.h>
#include <unistd.h>

#include "engine/base/Reflect.h"
#include "engine/base/Time.h"
#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"
#include "engine/scene/Scene.h"
#include "tests/Fixture.h"

namespace {

const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, black{0, 0, 0}, white{1, 1, 1};

// The tolerance of 0.01 is about two and a half steps of an 8-bit channel, enough for rounding on
// different drivers.
MATCHER_P(Looks, color, Print(color)) {
  Color off = arg - color;
  *result_listener << Print(arg);
  return std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)}) < 0.01f;
}

// Appends a rectangle as two triangles and returns its call for further settings. The reference
// points into list.calls, so the next Add may leave it dangling. The second texture coordinate is
// 1 at the bottom and 0 at the top, which shows the first row of pixels at the top.
DrawCall& Add(DrawList& list, Rect box, Color color, const Texture* texture = nullptr) {
  auto first = uint32_t(list.vertices.size());
  uint32_t packed = color.Packed();
  list.vertices.insert(list.vertices.end(), {{box.x, box.y, 0, 1, packed},
                                             {box.Right(), box.y, 1, 1, packed},
                                             {box.Right(), box.Top(), 1, 0, packed},
                                             {box.x, box.Top(), 0, 0, packed}});
  DrawCall call{.texture = texture, .firstIndex = uint32_t(list.indices.size()), .indexCount = 6};
  // Indices count from the start of the list's vertices, so a second rectangle uses 4, 5, 6, 4, 6,
  // 7.
  for (uint32_t corner : {0, 1, 2, 0, 2, 3}) list.indices.push_back(first + corner);
  list.calls.push_back(call);
  return list.calls.back();
}

std::vector<uint8_t> Bytes(std::initializer_list<Color> colors) {
  std::vector<uint8_t> bytes;
  for (Color color : colors) {
    // Taking the lowest byte first gives the same order on machines of either byte order.
    for (uint32_t shift : {0, 8, 16, 24}) bytes.push_back(uint8_t(color.Packed() >> shift));
  }
  return bytes;
}

struct RendererTest : CleanTest {
  // A screen of 10 x 20 units on 20 x 40 pixels.
  std::unique_ptr<Renderer> renderer = MakeOffscreen(20, 40);
  DrawList list{.size = {10, 20}};

  void SetUp() override {
    // Skipping here also keeps the test body from running, so the tests may use renderer without a
    // check.
    if (!renderer) GTEST_SKIP() << "no driver that draws without a display";
  }

  Color At(Vec2 point) {
    renderer->Draw(list);
    // There are two pixels to a unit, so a square of 0.5 units is exactly one pixel.
    Pixels read = renderer->Read({point.x, point.y, 0.5f, 0.5f});
    auto part = [&](int i) { return float(read.rgba.at(i)) / 255; };
    return {part(0), part(1), part(2), part(3)};
  }
};

TEST_F(RendererTest, BlendsBackToFrontWithTheOriginAtTheBottomLeft) {
  Add(list, {0, 0, 5, 5}, red);
  // Half blue over red gives 0.5, 0, 0.5. Where it lies on the black background, at x = 8, only 0,
  // 0, 0.5 is left.
  Add(list, {2, 0, 8, 2}, blue.WithAlpha(0.5f));
  EXPECT_THAT(At({1, 1}), Looks(red));
  EXPECT_THAT(At({3, 1}), Looks(Color{0.5f, 0, 0.5f}));
  EXPECT_THAT(At({8, 1}), Looks(Color{0, 0, 0.5f}));
  EXPECT_THAT(At({1, 18}), Looks(black));
}

TEST_F(RendererTest, KeepsTheShapeOfTheScreenInAWindowOfAnotherShape) {
  // Ten units across 20 pixels make a scale of 2, so the square screen takes 20 of the 40 rows: 10
  // to 29. The rectangle reaches beyond the screen on purpose, since the bars above and below must
  // stay black all the same.
  list.size = {10, 10};
  Add(list, {-10, -10, 30, 30}, red);
  renderer->Draw(list);
  Pixels all = renderer->Read();
  ASSERT_EQ(all.height, 40);
  for (auto [y, light] : {std::pair{9, 0}, {10, 255}, {29, 255}, {30, 0}}) {
    // A row has 20 pixels of 4 bytes, so this is the red byte of its first pixel.
    EXPECT_EQ(all.rgba[size_t(y) * 20 * 4], light) << "row " << y;
  }
}

TEST_F(RendererTest, ClipsEachCallByItsOwnRectangle) {
  auto clip = [](DrawCall& call, Rect to) { call.clipped = true, call.clip = to; };
  clip(Add(list, {0, 0, 10, 20}, red), {0, 10, 5, 5});
  clip(Add(list, {0, 0, 10, 20}, green), {0, 2, 5, 2});
  // A clip of no width must hide the call entirely. Were it taken for no clip at all, blue would
  // cover the green at 3, 3.
  clip(Add(list, {0, 0, 10, 20}, blue), {3, 3, 0, 9});
  // Comes after clipped calls without a clip of its own, so it shows that the last clip does not
  // linger.
  Add(list, {8, 0, 2, 20}, white);
  EXPECT_THAT(At({1, 12}), Looks(red));
  EXPECT_THAT(At({1, 9.5f}), Looks(black));
  EXPECT_THAT(At({6, 12}), Looks(black));
  EXPECT_THAT(At({1, 3}), Looks(green));
  EXPECT_THAT(At({3, 3}), Looks(green));
  EXPECT_THAT(At({9, 19}), Looks(white));
}

TEST_F(RendererTest, DrawsStillPicturesAmongTheOthersAndAnywhere) {
  StillPicture still;
  Add(still.list, {0, 0, 4, 4}, green);
  DrawCall& clipped = Add(still.list, {0, 0, 4, 4}, white);
  // The clip belongs to the picture and has to move with its offset: at 1, 1 the white part covers
  // 1 to 3 in both directions, and the green square 1 to 5.
  clipped.clipped = true, clipped.clip = {0, 0, 2, 2};
  Add(list, {0, 0, 10, 10}, red);
  for (Vec2 offset : {Vec2{1, 1}, {5, 12}})
    list.calls.push_back({.still = &still, .offset = offset});
  // Comes after the still pictures in the list, so it must cover the first one where they overlap,
  // as at 4.5, 4.5.
  Add(list, {4, 4, 6, 6}, blue);
  // The second round must look the same when the renderer has met the still picture before.
  for (int frame = 0; frame < 2; ++frame) {
    EXPECT_THAT(At({0, 0}), Looks(red));
    EXPECT_THAT(At({1.5f, 1.5f}), Looks(white));
    EXPECT_THAT(At({3.5f, 3.5f}), Looks(green));
    EXPECT_THAT(At({4.5f, 4.5f}), Looks(blue));
    EXPECT_THAT(At({5.5f, 12.5f}), Looks(white));
    EXPECT_THAT(At({8.5f, 15.5f}), Looks(green));
  }
}

TEST_F(RendererTest, ShowsEffects) {
  struct Case {
    DrawEffect effect;
    std::array<float, 4> param;
    Vec2 point;
    Color color, shown;
  };
  const Color dark{0.2f, 0.2f, 0.2f};
  for (auto& [effect, param, point, color, shown] : std::vector<Case>{
           {DrawEffect::Grey, {}, {5, 5}, {0, 0.5f, 0}, Color{0.2935f, 0.2935f, 0.2935f}},
           {DrawEffect::Hole, {5, 10, 2, 4}, {5, 12}, red, dark},
           {DrawEffect::Hole, {5, 10, 4, 8}, {8, 17}, red, red},  // a round corner
           {DrawEffect::Hole, {5, 10, 2, 4}, {8, 10}, red, red},
           {DrawEffect::Hole, {5, 10, 2, 4}, {5, 15}, red, red},
           {DrawEffect::HoleRound, {5, 10, 4, 4}, {5, 13}, red, dark},
           {DrawEffect::HoleRound, {5, 10, 4, 4}, {8.5f, 13.5f}, red, red},
           {DrawEffect::Sweep, {0}, {0, 0}, red, red},
           {DrawEffect::Sweep, {1}, {9.5f, 19.5f}, red, red},
           {DrawEffect::Sweep, {0.5f}, {5, 10}, red, {1, 0.525f, 0.525f}},
           {DrawEffect::Additive, {}, {5, 5}, {0.5f, 0, 0, 0.5f}, {0.45f, 0.2f, 0.2f}},
       }) {
    list.Clear();
    // A background that is not black tells a hole from a pixel that was drawn black.
    list.clear = dark;
    DrawCall& call = Add(list, {0, 0, 10, 20}, color);
    call.effect = effect;
    std::copy(param.begin(), param.end(), call.param);
    EXPECT_THAT(At(point), Looks(shown)) << "effect " << int(effect) << " at " << Print(point);
  }
}

TEST_F(RendererTest, DrawsIntoTexturesTheRightWayUp) {
  Texture target;
  target.width = 10, target.height = 20, target.target = true;
  DrawList inner{.size = {5, 10}, .clear = {0, 0, 0, 0}};
  DrawCall& call = Add(inner, {0, 0, 5, 5}, red.WithAlpha(0.5f));
  // The clip keeps the lowest 2 of 10 units. Stretched over a screen 20 units high, that is y from
  // 0 to 4, so 3 is covered and 5 is not. An image upside down would show at the top instead.
  call.clipped = true, call.clip = {0, 0, 5, 2};
  renderer->Draw(inner, &target);

  list.clear = blue;
  Add(list, {0, 0, 10, 20}, white, &target);
  // The red must be weakened by its alpha only once on its way through the texture. A second time
  // would leave 0.25.
  EXPECT_THAT(At({5, 3}), Looks(Color{0.5f, 0, 0.5f}));
  EXPECT_THAT(At({5, 5}), Looks(blue));
  EXPECT_THAT(At({5, 19}), Looks(blue));
}

TEST_F(RendererTest, FollowsChangesOfATexture) {
  Texture texture;
  // Without smoothing the two pixels stay sharp, each filling half of the screen's height.
  texture.smooth = false;
  texture.width = 1, texture.height = 2;
  texture.pixels = Bytes({red, green});
  Add(list, {0, 0, 10, 20}, white, &texture);
  EXPECT_THAT(At({5, 15}), Looks(red));
  EXPECT_THAT(At({5, 5}), Looks(green));

  texture.pixels = Bytes({black, blue});
  // Rows count from the top, so this names only the second one. The first is black in pixels too,
  // but must stay red on the screen because it was not declared as changed.
  texture.changed = {0, 1, 1, 1};
  ++texture.version;
  EXPECT_THAT(At({5, 15}), Looks(red)) << "only the changed part is sent";
  EXPECT_THAT(At({5, 5}), Looks(blue));

  // Another size needs the texture to be sent whole. Its four rows then take 5 units each, from
  // white at the top to red at the bottom.
  texture.height = 4;
  texture.pixels = Bytes({white, green, blue, red});
  ++texture.version;
  EXPECT_THAT(At({5, 18}), Looks(white));
  EXPECT_THAT(At({5, 2}), Looks(red));

  // The version stays as it is, so the copy on the GPU remains valid without the pixels.
  texture.pixels = {};
  EXPECT_THAT(At({5, 2}), Looks(red)) << "pixels may be dropped";
}

// May lie beside others on the GPU.
std::shared_ptr<Texture> MakeIcons(Color top, Color bottom, int size = 8) {
  auto texture = std::make_shared<Texture>();
  texture->width = texture->height = size;
  texture->hasMargins = true;
  for (Color color : {top, bottom}) {
    auto pixel = Bytes({color});
    // Each colour fills half of the rows, the first colour the upper half.
    for (int i = 0; i < size * size / 2; ++i)
      texture->pixels.insert(texture->pixels.end(), pixel.begin(), pixel.end());
  }
  return texture;
}

int CountTexturesOnGpu() {
  int count = 0;
  // Looks at the names 1 to 99 only, and needs a current context. glIsTexture gives 1 for a name
  // in use.
  for (GLuint name = 1; name < 100; ++name) count += glIsTexture(name);
  return count;
}

// Such textures soon share one on the GPU.
TEST_F(RendererTest, DrawsTexturesThatTakeTurns) {
  // The two textures alternate from call to call, and the still picture uses mixed as well. A
  // change to mixed therefore has to reach both places.
  auto mixed = MakeIcons(red, green), plain = MakeIcons(blue, blue);
  StillPicture still;
  Add(still.list, {0, 0, 5, 20}, white, mixed.get());
  auto drawInTurns = [&] {
    list.Clear();
    list.calls.push_back({.still = &still});
    for (int i = 0; i < 20; ++i) {
      Add(list, {5, float(i), 5, 1}, white, i % 2 ? mixed.get() : plain.get());
    }
  };
  auto expect = [&](Color top, Color bottom, Color turn) {
    // Several rounds give the renderer time to move the textures together, and the picture has to
    // be right before, during and after that.
    for (int frame = 0; frame < 3; ++frame) {
      EXPECT_THAT(At({1, 16}), Looks(top));
      EXPECT_THAT(At({1, 4}), Looks(bottom));
      EXPECT_THAT(At({6, 0}), Looks(turn));
      EXPECT_THAT(At({6, 2}), Looks(turn));
      // The call with i = 1 shows mixed between y = 1 and 2, so 1.5 falls in its upper half. The
      // call with i = 3 starts at 3, which is its lower half.
      EXPECT_THAT(At({6, 1.5f}), Looks(top));
      EXPECT_THAT(At({6, 3}), Looks(bottom));
    }
  };
  drawInTurns();
  expect(red, green, blue);

  mixed->pixels = MakeIcons(red, white)->pixels;
  // Only the lower four of the eight rows differ from what was sent before.
  mixed->changed = {0, 4, 8, 4};
  ++mixed->version;
  expect(red, white, blue);

  // Frees the old texture, to which the list still points, so drawInTurns must build the list anew
  // before the next draw.
  plain = MakeIcons(green, green);
  drawInTurns();
  expect(red, white, green);

  // The pixels are still there, so the texture can be sent again. The still picture must find it
  // even if it ends up in another place.
  mixed->handle = nullptr;  // as when memory is short
  expect(red, white, green);
}

TEST_F(RendererTest, StillPicturesFollowTheirTextures) {
  auto left = MakeIcons(red, green), right = MakeIcons(blue, white);
  StillPicture still;
  Add(still.list, {0, 0, 5, 20}, white, left.get());
  Add(still.list, {5, 0, 5, 20}, white, right.get());
  list.calls.push_back({.still = &still});
  // Lets the still picture be drawn a few times, so that the change below meets one that is
  // already in use.
  for (int frame = 0; frame < 3; ++frame) renderer->Draw(list);

  right->pixels = MakeIcons(red, green)->pixels;
  // Only the texture tells of the change. The still picture is not touched and has to notice it by
  // itself.
  ++right->version;
  EXPECT_THAT(At({7, 4}), Looks(green));

  right->handle = nullptr;  // as when memory is short
  EXPECT_THAT(At({7, 4}), Looks(green));
}

// As when the player goes from screen to screen.
TEST_F(RendererTest, TexturesThatAreNotDrawnMakeRoomForOthers) {
  constexpr int kCount = 6, kSize = 1024;  // eight would fill the place
  std::vector<std::shared_ptr<Texture>> red6, blue6;
  for (int i = 0; i < kCount; ++i) {
    red6.push_back(MakeIcons(red, i % 2 ? green : white, kSize));
    blue6.push_back(MakeIcons(blue, i % 2 ? green : white, kSize));
  }
  // Two sets of six are more than the place can hold, so each set must push out the other. Going
  // back to the first set shows that a texture which lost its place can return.
  for (bool isBlue : {false, true, false, true}) {
    list.Clear();
    // Each texture is drawn ten times in a frame, always in turn with the other five.
    for (int i = 0; i < 10 * kCount; ++i) {
      auto& texture = (isBlue ? blue6 : red6)[size_t(i % kCount)];
      Add(list, {float(i % kCount), 0, 1, 20}, white, texture.get());
    }
    for (int i = 0; i < kCount; ++i) {
      EXPECT_THAT(At({float(i), 16}), Looks(isBlue ? blue : red));
      EXPECT_THAT(At({float(i), 4}), Looks(i % 2 ? green : white));
    }
    // The twelve textures all still exist here, yet only the shared one and at most six others may
    // be on the GPU.
    EXPECT_LE(CountTexturesOnGpu(), 1 + kCount) << "those that are drawn share one";
    Time::Advance(60);
  }
}

// Like a browser's canvas: its context can be taken away, and only 8 bytes may be sent in a frame.
struct FragileSurface : Surface {
  // Static because the renderer owns the surface and a test cannot reach it. TakeLoss resets it,
  // so one setting causes one loss.
  static inline bool loses = false;
  std::unique_ptr<Surface> now = MakeOffscreenSurface(20, 40);

  void MakeCurrent() override { now->MakeCurrent(); }
  Vec2 Size() const override { return now->Size(); }
  void Swap() override {}
  bool TakeLoss() override {
    if (!std::exchange(loses, false)) return false;
    // A new surface brings a new context, in which nothing drawn or sent before exists.
    now = MakeOffscreenSurface(20, 40);
    return true;
  }
  size_t UploadLimit() const override { return 8; }
};

// At 4 bytes a pixel, 8 bytes are two of the five rows, so the texture needs three frames: two
// rows, two rows and one. Until then nothing of it is shown.
TEST_F(RendererTest, SendsLargeTexturesInSlices) {
  renderer = MakeRenderer(std::make_unique<FragileSurface>());
  auto texture = std::make_shared<Texture>();
  texture->smooth = false;
  texture->width = 1, texture->height = 5;
  texture->pixels = Bytes({red, green, blue, white, green});
  Add(list, {0, 0, 10, 20}, white, texture.get());
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_THAT(At({5, 1}), Looks(frame < 2 ? black : green)) << frame;
    // This second draw comes before Present, so it belongs to the same frame and may not send
    // another 8 bytes.
    EXPECT_THAT(At({5, 19}), Looks(frame < 2 ? black : red)) << "the frame has sent its share";
    EXPECT_EQ(texture->handle != nullptr, frame == 2) << "or its pixels would be freed";
    renderer->Present();
  }
}

TEST_F(RendererTest, DrawsOnAfterItsContextWasTakenAway) {
  renderer = MakeRenderer(std::make_unique<FragileSurface>());
  Texture kept, dropped;
  for (Texture* each : {&kept, &dropped}) {
    each->width = each->height = 1;
    each->pixels = Bytes({green});
  }
  StillPicture still;
  Add(still.list, {0, 0, 5, 5}, red);
  list.calls.push_back({.still = &still});
  Add(list, {0, 5, 10, 5}, white, &kept);
  Add(list, {0, 10, 10, 5}, white, &dropped);
  EXPECT_THAT(At({1, 12}), Looks(green));
  // Can be done only after the draw above has sent the pixels to the GPU.
  dropped.pixels = {};
  // Clears the mark left by earlier work, so that the last check can only see a change caused by
  // the loss.
  Scene::TakeChanged();

  FragileSurface::loses = true;
  // The still picture has to be built again in the new context, though its list has not changed.
  EXPECT_THAT(At({1, 1}), Looks(red));
  EXPECT_THAT(At({1, 7}), Looks(green));
  // Without pixels there is nothing to send again, so this texture is left out while kept returns.
  EXPECT_THAT(At({1, 12}), Looks(black));
  EXPECT_EQ(dropped.handle, nullptr) << "so its pixels are decoded again";
  EXPECT_TRUE(Scene::TakeChanged()) << "and drawn in the next frame";
}

TEST_F(RendererTest, FreesTexturesAfterTheirLastOwner) {
  auto texture = std::make_unique<Texture>();
  texture->width = texture->height = 1;
  texture->pixels = Bytes({green});
  Add(list, {0, 0, 10, 20}, white, texture.get());
  renderer->Draw(list);
  int before = CountTexturesOnGpu();

  // The texture outlives the renderer that sent it, and its owner has not changed, so the count
  // must stay the same.
  renderer = MakeOffscreen(20, 40);
  EXPECT_THAT(At({5, 5}), Looks(green)) << "another renderer takes it over";
  EXPECT_EQ(CountTexturesOnGpu(), before);

  texture = nullptr;
  // The list still points to the freed texture and must be emptied before the next draw. Only
  // after that draw is the texture expected to be gone from the GPU.
  list.Clear();
  renderer->Draw(list);
  EXPECT_EQ(CountTexturesOnGpu(), before - 1);
}

TEST(Picture, IsSavedWithOrWithoutAlpha) {
  Pixels picture{2, 1, Bytes({red, blue.WithAlpha(0.5f)})};
  // The process number keeps tests that run at the same time from sharing a file.
  std::string path = testing::TempDir() + std::to_string(getpid()) + ".png";
  for (bool keepAlpha : {true, false}) {
    ASSERT_TRUE(SavePng(picture, path, keepAlpha));
    png_image file{};
    // libpng requires the version to be set and the rest of the structure to be zero before
    // reading begins.
    file.version = PNG_IMAGE_VERSION;
    ASSERT_TRUE(png_image_begin_read_from_file(&file, path.c_str()));
    EXPECT_EQ(file.format & PNG_FORMAT_FLAG_ALPHA, keepAlpha ? PNG_FORMAT_FLAG_ALPHA : 0u);
    // Asks for four channels in both cases. libpng fills in full alpha where the file has none, so
    // one comparison serves both.
    file.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> read(PNG_IMAGE_SIZE(file));
    png_image_finish_read(&file, nullptr, read.data(), 0, nullptr);
    // Dropping alpha must leave the colour alone: half-transparent blue becomes full blue, not a
    // darker one.
    EXPECT_EQ(read, Bytes({red, blue.WithAlpha(keepAlpha ? 0.5f : 1)}));
  }
  unlink(path.c_str());
  EXPECT_FALSE(SavePng(picture, "/nowhere/picture.png"));
}

}  // namespace
