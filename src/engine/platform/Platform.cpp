/*
 * Connects the game to the desktop through SDL and the standard library: input, text entry,
 * folders, the clipboard, links and the pace of frames. Poll takes each SDL event through
 * Translate, adds the time and, for a drag with Ctrl, a second finger from MirrorOf. Positions
 * pass through Place, which relies on `units`; Poll and StartText set it before they convert
 * anything. NextFrame notes in `frameTicks` when the frame began, and Poll dates events by it, so
 * NextFrame comes first.
 */
#include "engine/platform/Platform.h"

#include <SDL.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Screen.h"

namespace Platform {
namespace {

using Kind = InputEvent::Kind;

Vec2 units{1, 1};                   // of the screen, as last polled
std::vector<SDL_FingerID> fingers;  // touching now; a free place is -1
bool mirrorsMouse = false;          // the mouse button went down with Ctrl held
uint32_t frameTicks = 0;            // when the frame began, in SDL's milliseconds

// A window's size in points, and where the screen lies in it.
struct Place {
  Vec2 size;
  Rect screen;
  float scale = 1;  // points for each unit

  explicit Place(SDL_Window* window) {
    int width = 0, height = 0;
    if (window) SDL_GetWindowSize(window, &width, &height);
    size = {float(width), float(height)};
    screen = FitScreen(units, size);
    // Without a window the size is 0 and the screen may have no width; the scale then stays 1, so
    // ToUnits doesn't divide by 0.
    if (screen.width > 0) scale = screen.width / units.x;
  }
  explicit Place(uint32_t window) : Place(SDL_GetWindowFromID(window)) {}

  // `point` is counted from the top, as SDL does.
  Vec2 ToUnits(Vec2 point) const {
    // With a window 300 high, a screen whose corner is at (50, 0) and a scale of 2, SDL's point
    // (150, 100) becomes (150, 200), then (100, 200), then (50, 100).
    return (Vec2{point.x, size.y - point.y} - screen.Min()) / scale;
  }
};

InputEvent Mouse(Kind kind, uint32_t window, int x, int y) {
  return {.kind = kind, .position = Place(window).ToUnits({float(x), float(y)})};
}

// A finger's number is its place in `fingers`, which it keeps until it lifts. With A at 0 and B at
// 1, lifting A leaves -1 at 0; C then becomes 0 while B stays 1. The list grows only when no place
// is free. SDL gives touches as fractions of the window, hence the product with its size.
InputEvent Touch(Kind kind, const SDL_TouchFingerEvent& touch) {
  auto finger = std::find(fingers.begin(), fingers.end(), touch.fingerId);
  if (finger == fingers.end()) finger = std::find(fingers.begin(), fingers.end(), -1);
  if (finger == fingers.end()) finger = fingers.insert(finger, -1);
  *finger = kind == Kind::Up ? -1 : touch.fingerId;
  Place place(touch.windowID);
  return {.kind = kind,
          .finger = int(finger - fingers.begin()),
          .position = place.ToUnits(Vec2{touch.x, touch.y} * place.size)};
}

// Goes by the key's meaning in the current layout, not by its position. Other keys become None,
// and their events are still passed on.
Key KeyOf(SDL_Keycode code) {
  switch (code) {
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_TAB: return Key::Tab;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Escape;
    case SDLK_SPACE: return Key::Space;
    case SDLK_a: return Key::A;
    case SDLK_c: return Key::C;
    case SDLK_p: return Key::P;
    case SDLK_v: return Key::V;
    case SDLK_x: return Key::X;
    default: return Key::None;
  }
}

InputEvent PressKey(Kind kind, const SDL_KeyboardEvent& event) {
  const SDL_Keysym& key = event.keysym;
  return {.kind = kind,
          .key = KeyOf(key.sym),
          .shift = (key.mod & KMOD_SHIFT) != 0,
          .control = (key.mod & KMOD_CTRL) != 0,
          .alt = (key.mod & (KMOD_ALT | KMOD_GUI)) != 0,
          .isRepeated = event.repeat != 0};
}

std::optional<InputEvent> Translate(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      const auto& button = event.button;
      // SDL can also report touches as mouse events; they are left out, or a touch would arrive
      // twice.
      if (button.button != SDL_BUTTON_LEFT || button.which == SDL_TOUCH_MOUSEID) return {};
      return Mouse(button.state ? Kind::Down : Kind::Up, button.windowID, button.x, button.y);
    }
    case SDL_MOUSEMOTION: {
      const auto& motion = event.motion;
      if (!(motion.state & SDL_BUTTON_LMASK) || motion.which == SDL_TOUCH_MOUSEID) return {};
      return Mouse(Kind::Move, motion.windowID, motion.x, motion.y);
    }
    case SDL_MOUSEWHEEL: {
      const auto& wheel = event.wheel;
      InputEvent turned = Mouse(Kind::Wheel, wheel.windowID, wheel.mouseX, wheel.mouseY);
      turned.scroll = {wheel.preciseX, wheel.preciseY};
      return turned;
    }
    case SDL_FINGERDOWN: return Touch(Kind::Down, event.tfinger);
    case SDL_FINGERMOTION: return Touch(Kind::Move, event.tfinger);
    case SDL_FINGERUP: return Touch(Kind::Up, event.tfinger);
    case SDL_KEYDOWN: return PressKey(Kind::KeyDown, event.key);
    case SDL_KEYUP: return PressKey(Kind::KeyUp, event.key);
    case SDL_TEXTINPUT: return InputEvent{.kind = Kind::Text, .text = event.text.text};
    case SDL_TEXTEDITING: return InputEvent{.kind = Kind::Composition, .text = event.edit.text};
    case SDL_TEXTEDITING_EXT: {
      InputEvent composed{.kind = Kind::Composition, .text = event.editExt.text};
      // SDL allocates this longer text and leaves it to the receiver to free, here after it has
      // been copied.
      SDL_free(event.editExt.text);
      return composed;
    }
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED: return InputEvent{.kind = Kind::Focus};
        case SDL_WINDOWEVENT_FOCUS_LOST: return InputEvent{.kind = Kind::Blur};
        case SDL_WINDOWEVENT_EXPOSED:  // the picture is lost, as after a change of size
        case SDL_WINDOWEVENT_SIZE_CHANGED: {
          int width = 0, height = 0;
          SDL_GetWindowSizeInPixels(SDL_GetWindowFromID(event.window.windowID), &width, &height);
          return InputEvent{.kind = Kind::Resize, .scroll = {float(width), float(height)}};
        }
      }
      return {};
    case SDL_QUIT: return InputEvent{.kind = Kind::Quit};
  }
  return {};
}

// A drag with Ctrl held has a second finger, mirrored at the middle of the screen, so that a mouse
// can pinch.
std::optional<InputEvent> MirrorOf(const SDL_Event& source, const InputEvent& mouse) {
  // Ctrl counts only at the press: letting go of it during the drag keeps the second finger until
  // the button is released. On a screen of 100 by 60, a mouse at (30, 20) puts finger 1 at (70,
  // 40).
  if (source.type == SDL_MOUSEBUTTONDOWN) {
    mirrorsMouse = (SDL_GetModState() & KMOD_CTRL) != 0;
  } else if (source.type != SDL_MOUSEMOTION && source.type != SDL_MOUSEBUTTONUP) {
    return {};
  }
  if (!mirrorsMouse) return {};
  mirrorsMouse = mouse.kind != Kind::Up;
  return InputEvent{
      .kind = mouse.kind, .finger = 1, .time = mouse.time, .position = units - mouse.position};
}

}  // namespace

std::vector<InputEvent> Poll(Vec2 screen) {
  units = screen;
  std::vector<InputEvent> events;
  // The signed difference of the time stamps stays right when SDL's counter wraps. For a stamp of
  // 4992 and a frame begun at 5000 it is -8, so the event is dated 8 ms before now. The present
  // stands in for the frame's start, so Poll should follow NextFrame closely.
  for (SDL_Event next; SDL_PollEvent(&next);) {
    auto event = Translate(next);
    if (!event) continue;
    // With X11, SDL stamps events only when they are polled, so they have the time of the frame.
    event->time = Time::Real() + int32_t(next.common.timestamp - frameTicks) / 1e3;
    events.push_back(*event);
    if (auto mirror = MirrorOf(next, *event)) events.push_back(*mirror);
  }
  return events;
}

void StartText(Rect caret, bool) {
  units = Screen::Size();  // a frame that resizes it has polled before
  if (SDL_Window* window = SDL_GetKeyboardFocus()) {
    Place place(window);
    Vec2 corner = place.screen.Min() + Vec2{caret.x, caret.Top()} * place.scale;
    // SDL counts y from the top, so the caret's upper edge is subtracted from the window's height:
    // 600 - 200 gives 400.
    SDL_Rect area{int(corner.x), int(place.size.y - corner.y), int(caret.width * place.scale),
                  int(caret.height * place.scale)};
    SDL_SetTextInputRect(&area);
  }
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or long compositions are cut
  SDL_StartTextInput();
}

void StopText() { SDL_StopTextInput(); }

void KeepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void ShowFatalError(const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Morning Vale", text.c_str(), nullptr);
}

std::string DataFolder() {
  // An empty variable counts as unset. With neither variable the folder is /.local/share/vale.
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
    return std::filesystem::path(data) / "vale";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : "/") / ".local/share/vale";
}

// The desktop's settings name it with a line such as XDG_PICTURES_DIR="$HOME/Images".
std::string PictureFolder() {
  const char* home = std::getenv("HOME");
  const std::filesystem::path ownFolder = home ? home : "/";
  const char* settings = std::getenv("XDG_CONFIG_HOME");
  std::ifstream file((settings && *settings ? settings : ownFolder / ".config") / "user-dirs.dirs");
  constexpr std::string_view kKey = "XDG_PICTURES_DIR=\"", kHome = "$HOME/";
  for (std::string line; std::getline(file, line);) {
    // The first matching line decides. A missing file yields no lines and leads to Pictures.
    if (!line.starts_with(kKey) || !line.ends_with('"')) continue;
    // Cuts off the key's 18 characters and the closing quote: of the 31 in the example above, the
    // 12 of $HOME/Images remain. A home of /home/me makes that /home/me/Images.
    std::string folder = line.substr(kKey.size(), line.size() - kKey.size() - 1);
    return folder.starts_with(kHome) ? (ownFolder / folder.substr(kHome.size())).string() : folder;
  }
  return ownFolder / "Pictures";
}

// `perSecond` must be above 0. At 60 a frame lasts 16.7 ms: waking 5 ms late leaves 11.7 ms until
// the next, but after 40 ms the next is due a whole frame from now. The first call hardly sleeps
// and returns about 0.
double NextFrame(int perSecond) {
  using Clock = std::chrono::steady_clock;
  static Clock::time_point due = Clock::now(), last = due;
  std::this_thread::sleep_until(due);
  auto now = Clock::now();
  frameTicks = SDL_GetTicks();
  auto frame = std::chrono::nanoseconds(1'000'000'000 / perSecond);
  // A short delay is made up for in the next frame. After a longer one the schedule starts anew.
  due = (now - due < frame ? due : now) + frame;
  return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}

std::function<void(const std::string&)> SetClipboard = [](const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) Log::Warning("not copied: {}", SDL_GetError());
};

std::function<std::string()> GetClipboard = [] {
  // The text belongs to the caller and has to be released with SDL_free.
  std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  return std::string(text ? text.get() : "");
};

std::function<void(const std::string&)> OpenLink = [](const std::string& address) {
  if (SDL_OpenURL(address.c_str()) != 0) Log::Warning("{} not opened: {}", address, SDL_GetError());
};

}  // namespace Platform
