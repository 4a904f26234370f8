#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/render/Surface.h"

namespace {

// In a smaller window the smallest texts can't be read.
constexpr int kLeastWidth = 360, kLeastHeight = 640;

class Window : public Surface {
 public:
  Window(const std::string& title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
      SDL_SetError("no display");  // SDL picks this driver when there is none
      return;
    }
    SDL_StopTextInput();  // SDL starts with text input on
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                              height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) SDL_SetWindowMinimumSize(window, kLeastWidth, kLeastHeight);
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
  void Swap() override { SDL_GL_SwapWindow(window); }

 private:
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
};

}  // namespace

std::unique_ptr<Renderer> MakeWindow(const std::string& title, int width, int height) {
  auto surface = std::make_unique<Window>(title, width, height);
  if (surface->Works()) return MakeRenderer(std::move(surface));
  Log::Warning("no window: {}", SDL_GetError());
  return nullptr;
}
