#include <SDL.h>

#include <algorithm>
#include <climits>
#include <optional>

#include "engine/base/Log.h"
#include "engine/render/Surface.h"

namespace {

// In a smaller window the smallest texts can't be read.
constexpr int kLeastWidth = 360, kLeastHeight = 640;
constexpr float kUsualHeight = 0.6f;  // of the desktop's, for a window that grows

// Returns the part of the desktop that a window's content may fill, beside panels and its frame.
SDL_Rect RoomFor(SDL_Window* window) {
  SDL_Rect room{0, 0, INT_MAX, INT_MAX};
  SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &room);
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
  return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

// `corner` is where the content should begin. Without one the window's middle stays where it is.
void FitIntoDesktop(SDL_Window* window, std::optional<Vec2> corner, bool grows) {
  SDL_Rect room = RoomFor(window), place;
  SDL_GetWindowPosition(window, &place.x, &place.y);
  if (corner) place = {int(corner->x), int(corner->y), 0, 0};
  SDL_GetWindowSize(window, &place.w, &place.h);
  const float widest = float(room.w) / float(place.w), highest = float(room.h) / float(place.h);
  const float wanted = grows ? std::max(1.f, kUsualHeight * highest) : 1;
  const float scale = std::min({wanted, widest, highest});
  int width = int(float(place.w) * scale), height = int(float(place.h) * scale);
  SDL_SetWindowMinimumSize(window, std::min(width, kLeastWidth), std::min(height, kLeastHeight));
  if (scale != 1) SDL_SetWindowSize(window, width, height);
  int x = place.x + (corner ? 0 : (place.w - width) / 2);
  int y = place.y + (corner ? 0 : (place.h - height) / 2);
  x = std::clamp(x, room.x, room.x + room.w - width);
  y = std::clamp(y, room.y, room.y + room.h - height);
  if (corner || x != place.x || y != place.y) SDL_SetWindowPosition(window, x, y);
}

class Window : public Surface {
 public:
  Window(const std::string& title, Rect place, bool grows) {
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // or SDL keeps the screen on by itself
    // The click that brings the window to the front also counts in the game.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
      SDL_SetError("no display");  // SDL picks this driver when there is none
      return;
    }
    SDL_StopTextInput();  // SDL starts with text input on
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    bool isPlaced = place.Min() != Vec2();
    window = SDL_CreateWindow(title.c_str(), isPlaced ? int(place.x) : int(SDL_WINDOWPOS_CENTERED),
                              isPlaced ? int(place.y) : int(SDL_WINDOWPOS_CENTERED),
                              int(place.width), int(place.height),
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_PumpEvents();  // which tell the size of the frame
    if (window) FitIntoDesktop(window, isPlaced ? std::optional(place.Min()) : std::nullopt, grows);
    if (window) context = SDL_GL_CreateContext(window);
    if (context) SDL_GL_SetSwapInterval(1);
  }
  ~Window() override {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  bool Works() const { return context; }
  void MakeCurrent() override { SDL_GL_MakeCurrent(window, context); }
  Vec2 Size() const override {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(width), float(height)};
  }
  bool Visible() const override {
    return !(SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
  }
  Rect Place() const override {
    // A maximized window has no place of its own.
    if (SDL_GetWindowFlags(window) & (SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN)) return {};
    SDL_Rect place;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    SDL_GetWindowSize(window, &place.w, &place.h);
    return {float(place.x), float(place.y), float(place.w), float(place.h)};
  }
  void Swap() override { SDL_GL_SwapWindow(window); }

 private:
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
};

}  // namespace

std::unique_ptr<Renderer> MakeWindow(const std::string& title, Rect place, bool grows) {
  auto surface = std::make_unique<Window>(title, place, grows);
  if (surface->Works()) return MakeRenderer(std::move(surface));
  Log::Warning("no window: {}", SDL_GetError());
  return nullptr;
}
