#include "engine/assets/Delivery.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/StrayTaps.h"
#include "tests/engine/UiTest.h"

namespace {

struct ScreenTest : UiTest {
  ~ScreenTest() override {
    Display::SetRenderer(nullptr);
    Screen::SetUnsafeEdges(0, 0);
    Screen::Resize(Screen::kDesign);
  }
};

TEST_F(ScreenTest, KeepsItsProportionsAndItsContentOutOfANotch) {
  struct Case {
    Vec2 window, canvas;
    float safeHeight;
  } const cases[] = {{{540, 530}, {1080, 2120}, 1920},  {{540, 1010}, {1080, 2020}, 1920},
                     {{540, 1100}, {1080, 2200}, 2100}, {{540, 1260}, {1080, 2400}, 2360},
                     {{540, 1500}, {1080, 2400}, 2400}, {{1900, 1010}, {1080, 2020}, 1920}};
  Node* content = Show("<Node anchor='fill'><_SafeAreaAdapter/></Node>");
  Screen::SetUnsafeEdges(50, 0);
  for (auto& each : cases) {
    Screen::Resize(each.window, Screen::kLargest);
    Frame();
    EXPECT_EQ(screen->Size(), each.canvas);
    EXPECT_NEAR(content->Size().y, each.safeHeight, 0.01);
  }
}

TEST_F(ScreenTest, TheSurroundNeitherShowsNorTouchesWhatLiesOutsideTheCanvas) {
  Show("<Image width='9000' height='9000' color='#FF0000'/>");
  Screen::Resize({200, 96}, Screen::kLargest);
  EXPECT_TRUE(Display::Touched({10, 500}));
  EXPECT_FALSE(Display::Touched({-10, 500}));
  auto window = MakeOffscreen(200, 96);
  if (!window) GTEST_SKIP() << "no driver draws here";
  Pixels picture = Display::Capture(*window);
  auto pixel = [&](size_t x) { return &picture.rgba[(48 * 200 + x) * 4]; };
  EXPECT_EQ(pixel(100)[0], 255);
  EXPECT_GT(pixel(10)[2], pixel(10)[0]) << "the surround is dark blue";
}

TEST_F(ScreenTest, ALargeWindowIsDrawnSharplyOnlyInHighDefinition) {
  auto window = MakeOffscreen(1080, 1920);
  if (!window) GTEST_SKIP() << "no driver draws here";
  Display::SetRenderer(window.get());
  Show("<Image width='1' height='1920' anchor='left' x='540'/>");
  auto redAt = [&](float x) { return int(window->Read({x, 900, 1, 1}).rgba[0]); };
  for (bool isHighDefinition : {false, true}) {
    Display::SetHighDefinition(isHighDefinition);
    Frame();
    EXPECT_EQ(redAt(540) == 255, isHighDefinition);
    EXPECT_GT(redAt(540), 50);
    EXPECT_EQ(redAt(500), 0);
  }
}

struct CountingWindow : Renderer {
  bool visible = true, hasPictures = true;
  int presented = 0;

  Vec2 Size() const override { return Screen::kDesign; }
  bool Visible() const override { return visible; }
  void Draw(const DrawList&, Texture*) override {}
  void Present() override { ++presented; }
  Pixels Read(Rect) override { return {}; }
  Pixels ReadTarget(Texture&) override { return {}; }
  bool Load(const DrawList&) override { return hasPictures; }
};

TEST_F(ScreenTest, AHiddenWindowIsDrawnOnlyWhenItIsShownAgain) {
  CountingWindow window;
  window.visible = false;
  Display::SetRenderer(&window);
  Show("<Image anchor='fill'/>");
  Frame();
  EXPECT_EQ(window.presented, 0);
  window.visible = true;
  Frame();
  EXPECT_EQ(window.presented, 1);
}

TEST_F(ScreenTest, ANewPictureWaitsForThoseThatItShows) {
  CountingWindow window;
  window.hasPictures = false;
  Display::SetRenderer(&window);
  Show("<Image anchor='fill'/>");
  bool isWaiting = false;
  Assets::OnWait = [&](bool value) { isWaiting = value; };
  Assets::AwaitPictures();
  Frame();
  EXPECT_EQ(window.presented, 0);
  EXPECT_TRUE(isWaiting);
  window.hasPictures = true;
  Frame();
  EXPECT_EQ(window.presented, 1);
  EXPECT_FALSE(isWaiting);
  Assets::OnWait = nullptr;
}

TEST_F(ScreenTest, TheTimeThatAPlayerIsGivenBeginsWhenHeSeesThePicture) {
  CountingWindow window;
  Display::SetRenderer(&window);
  auto* news = Show<Image>("<Image anchor='fill'/>");
  window.hasPictures = false;
  Assets::AwaitPictures();
  RoutineHandle waiting = news->Start(Display::UntilSeen());
  for (int i = 0; i < 3; ++i) Frame();
  window.visible = false;
  window.hasPictures = true;
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_TRUE(waiting.Running());
  window.visible = true;
  Frame();
  EXPECT_TRUE(waiting.Running()) << "only the next frame knows how long the picture has taken";
  Frame();
  EXPECT_FALSE(waiting.Running());
}

TEST_F(ScreenTest, NothingCountsAsReadBeforeTheScreenHasShownIt) {
  for (double readingTime : {0., StrayTaps::kReadingTime}) {
    SCOPED_TRACE(readingTime);
    Pointer::Reset();
    CountingWindow window;
    Display::SetRenderer(&window);
    auto* news = Show<Button>("<TouchArea width='200' height='100'><_Button/></TouchArea>");
    StrayTaps::HoldOff(news->node, readingTime);
    auto isRead = [&] { return !Pointer::IsStrayTap(On(news->node)); };
    window.hasPictures = false;
    Assets::AwaitPictures();
    Frame();
    Frame(3);
    EXPECT_FALSE(isRead()) << "the screen still keeps the picture before it";
    window.hasPictures = true;
    Frame();
    EXPECT_EQ(window.presented, 1);
    Frame(3);
    EXPECT_FALSE(isRead()) << "drawing it has taken three seconds, in which this touch came";
    Frame(0.2);
    EXPECT_EQ(isRead(), readingTime == 0);
    Frame(0.3);
    EXPECT_TRUE(isRead());
  }
}

}  // namespace
