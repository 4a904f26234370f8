#include <EGL/egl.h>
#include <EGL/eglext.h>

#include "engine/base/Log.h"
#include "engine/render/Surface.h"

namespace {

class Offscreen : public Surface {
 public:
  Offscreen(int width, int height) : size(float(width), float(height)) {
    display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API)) return;
    const EGLint wanted[] = {EGL_SURFACE_TYPE,
                             EGL_PBUFFER_BIT,
                             EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES2_BIT,
                             EGL_RED_SIZE,
                             8,
                             EGL_GREEN_SIZE,
                             8,
                             EGL_BLUE_SIZE,
                             8,
                             EGL_ALPHA_SIZE,
                             8,
                             EGL_NONE};
    EGLConfig config;
    EGLint found = 0;
    if (!eglChooseConfig(display, wanted, &config, 1, &found) || !found) return;
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    const EGLint extent[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
    context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    buffer = eglCreatePbufferSurface(display, config, extent);
  }
  ~Offscreen() override {
    if (!display) return;
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (buffer) eglDestroySurface(display, buffer);
    if (context) eglDestroyContext(display, context);
  }
  bool Works() const { return context && buffer; }
  void MakeCurrent() override { eglMakeCurrent(display, buffer, buffer, context); }
  Vec2 Size() const override { return size; }
  void Swap() override {}

 private:
  Vec2 size;
  EGLDisplay display = EGL_NO_DISPLAY;
  EGLContext context = EGL_NO_CONTEXT;
  EGLSurface buffer = EGL_NO_SURFACE;
};

}  // namespace

std::unique_ptr<Surface> MakeOffscreenSurface(int width, int height) {
  auto surface = std::make_unique<Offscreen>(width, height);
  if (surface->Works()) return surface;
  Log::Warning("no pictures: EGL error {:#x}", eglGetError());
  return nullptr;
}

std::unique_ptr<Renderer> MakeOffscreen(int width, int height) {
  auto surface = MakeOffscreenSurface(width, height);
  return surface ? MakeRenderer(std::move(surface)) : nullptr;
}
