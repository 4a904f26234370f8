#include <SDL.h>
#include <gmock/gmock.h>
#include <sys/resource.h>

#include "engine/base/Time.h"
#include "engine/platform/Platform.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "tests/Fixture.h"

namespace {

using InputKind = InputEvent::Kind;

struct PlatformTest : CleanTest {
  SDL_Window* window = nullptr;
  uint32_t id = 0;

  void SetUp() override {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    window = SDL_CreateWindow("", 0, 0, 400, 200, 0);
    id = SDL_GetWindowID(window);
    Platform::Poll({100, 100});
  }
  void TearDown() override {
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  void Touch(uint32_t type, int64_t finger, float x, float y) {
    SDL_Event event{.tfinger = {.type = type, .fingerId = finger, .x = x, .y = y, .windowID = id}};
    SDL_PushEvent(&event);
  }
  void Move(uint32_t buttons, int x, int y, uint32_t which = 0) {
    SDL_Event event{.motion = {.type = SDL_MOUSEMOTION,
                               .windowID = id,
                               .which = which,
                               .state = buttons,
                               .x = x,
                               .y = y}};
    SDL_PushEvent(&event);
  }
};

// A square screen stands in the middle of the wide window, 2 points to a unit.
TEST_F(PlatformTest, GivesPositionsOnTheScreenFromItsBottomLeft) {
  Move(SDL_BUTTON_LMASK, 100, 200);
  Move(SDL_BUTTON_LMASK, 300, 0);
  Move(0, 5, 5);
  Move(SDL_BUTTON_LMASK, 5, 5, SDL_TOUCH_MOUSEID);
  Touch(SDL_FINGERDOWN, 7, 0.5f, 0.25f);
  auto events = Platform::Poll({100, 100});
  ASSERT_EQ(events.size(), 3u) << "neither a loose mouse nor a finger's double counts";
  EXPECT_EQ(events[0].position, Vec2(0, 0));
  EXPECT_EQ(events[1].position, Vec2(100, 100));
  EXPECT_EQ(events[2].position, Vec2(50, 75));
  Touch(SDL_FINGERUP, 7, 0, 0);
  Platform::Poll({100, 100});
}

TEST_F(PlatformTest, NumbersFingersFromZeroWhileTheyTouch) {
  Touch(SDL_FINGERDOWN, 900, 0, 0);
  Touch(SDL_FINGERDOWN, 901, 0, 0);
  Touch(SDL_FINGERUP, 900, 0, 0);
  Touch(SDL_FINGERMOTION, 901, 0, 0);
  Touch(SDL_FINGERDOWN, 902, 0, 0);
  Touch(SDL_FINGERUP, 902, 0, 0);
  Touch(SDL_FINGERUP, 901, 0, 0);
  std::vector<std::pair<InputKind, int>> seen;
  for (auto& event : Platform::Poll({100, 100})) seen.emplace_back(event.kind, event.finger);
  EXPECT_THAT(seen,
              testing::ElementsAre(std::pair{InputKind::Down, 0}, std::pair{InputKind::Down, 1},
                                   std::pair{InputKind::Up, 0}, std::pair{InputKind::Move, 1},
                                   std::pair{InputKind::Down, 0}, std::pair{InputKind::Up, 0},
                                   std::pair{InputKind::Up, 1}));
}

TEST_F(PlatformTest, TellsWhenAFingerCameDownDuringALongFrame) {
  constexpr int kFramesPerSecond = 4;
  Time::Advance(Platform::NextFrame(kFramesPerSecond));
  const double touched = Time::Real();
  Touch(SDL_FINGERDOWN, 7, 0, 0);
  Touch(SDL_FINGERUP, 7, 0, 0);
  Time::Advance(Platform::NextFrame(kFramesPerSecond));
  EXPECT_GT(Time::Real(), touched + 0.2);
  for (auto& event : Platform::Poll({100, 100})) EXPECT_NEAR(event.time, touched, 0.1);
}

TEST_F(PlatformTest, ADragThatBeginsWithCtrlHasAMirroredFinger) {
  auto drag = [this](SDL_Keymod keys) {
    SDL_SetModState(keys);
    for (uint8_t state : {SDL_PRESSED, SDL_RELEASED}) {
      SDL_Event event{.button = {.type = state ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                                 .windowID = id,
                                 .button = SDL_BUTTON_LEFT,
                                 .state = state}};
      SDL_PushEvent(&event);
      if (state) Move(SDL_BUTTON_LMASK, 140, 20);
    }
    return Platform::Poll({100, 100});
  };
  auto events = drag(KMOD_LCTRL);
  ASSERT_EQ(events.size(), 6u);
  EXPECT_EQ(events[2].position, Vec2(20, 90));
  EXPECT_EQ(events[3].position, Vec2(80, 10));
  EXPECT_EQ(events[5].kind, InputKind::Up);
  EXPECT_EQ(events[5].finger, 1);
  EXPECT_EQ(drag(KMOD_NONE).size(), 3u);
}

TEST_F(PlatformTest, TellsWhichKeysAreHeldButNotWhichAreLocked) {
  struct {
    int held;
    bool control, alt;
  } cases[] = {{KMOD_NUM | KMOD_CAPS, false, false},
               {KMOD_RCTRL, true, false},
               {KMOD_LALT, false, true},
               {KMOD_LGUI | KMOD_NUM, false, true}};
  for (auto& [held, control, alt] : cases) {
    SDL_Event event{.key = {.type = SDL_KEYDOWN, .windowID = id}};
    event.key.keysym = {.sym = SDLK_KP_ENTER, .mod = uint16_t(held)};
    SDL_PushEvent(&event);
    auto events = Platform::Poll({100, 100});
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].key, Key::Enter);
    EXPECT_EQ(events[0].control, control) << held;
    EXPECT_EQ(events[0].alt, alt) << held;
  }
}

// The loading window wants the screen to stay on.
TEST_F(PlatformTest, TheApplicationKeepsTheScreenOnWhileThatIsWanted) {
  SDL_EnableScreenSaver();
  Application application({.window = MakeOffscreen(54, 96)});
  for (int i = 0; i < 3; ++i) application.Frame();
  EXPECT_FALSE(SDL_IsScreenSaverEnabled());
  Scene::Clear();
  application.Frame();
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

TEST(Platform, TheDataFolderHasAPathEvenWhereItCantBeMade) {
  const char* chosen = std::getenv("XDG_DATA_HOME");
  std::string home = std::getenv("HOME"), data = chosen ? chosen : "";
  setenv("HOME", "/dev/null", 1);
  setenv("XDG_DATA_HOME", "", 1);  // as if it weren't set
  EXPECT_EQ(Platform::DataFolder(), "/dev/null/.local/share/vale");
  setenv("XDG_DATA_HOME", "/dev/null", 1);
  EXPECT_EQ(Platform::DataFolder(), "/dev/null/vale");
  setenv("HOME", home.c_str(), 1);
  setenv("XDG_DATA_HOME", data.c_str(), 1);
}

// How often this thread has given up the processor by itself, which a busy loop never does.
long CountSleeps() {
  rusage usage;
  getrusage(RUSAGE_THREAD, &usage);
  return usage.ru_nvcsw;
}

TEST(Platform, SleepsUntilTheNextFrameIsDue) {
  Platform::NextFrame(100);
  double seconds = 0;
  long sleeps = CountSleeps();
  for (int frame = 0; frame < 5; ++frame) seconds += Platform::NextFrame(100);
  EXPECT_GE(seconds, 0.039);
  EXPECT_GT(CountSleeps(), sleeps);
}

}  // namespace
