#include <emscripten/html5.h>

#include <utility>

#include "engine/assets/Delivery.h"
#include "engine/base/Log.h"
#include "engine/platform/web/Page.h"
#include "engine/render/Surface.h"
#include "engine/scene/Scene.h"

extern "C" void WebReportPicture();

namespace {

constexpr const char* kCanvas = "#canvas";

// The page's canvas. The browser may take its context away at any time, such as when the phone
// needs the memory, and gives a new one later.
class Canvas : public Surface {
 public:
  Canvas() {
    EmscriptenWebGLContextAttributes wanted;
    emscripten_webgl_init_context_attributes(&wanted);
    wanted.alpha = wanted.depth = wanted.stencil = wanted.antialias = false;
    wanted.majorVersion = 1;
    wanted.enableExtensionsByDefault = false;  // each takes time
    context = emscripten_webgl_create_context(kCanvas, &wanted);
    if (Works()) EnableLongIndices();
    // A new context only comes after an event that counts as handled.
    emscripten_set_webglcontextlost_callback(
        kCanvas, this, false, [](int, const void*, void* canvas) -> EM_BOOL {
          return static_cast<Canvas*>(canvas)->isMissing = true;
        });
    emscripten_set_webglcontextrestored_callback(
        kCanvas, this, false, [](int, const void*, void* canvas) -> EM_BOOL {
          static_cast<Canvas*>(canvas)->isMissing = false;
          Scene::Touch();
          Assets::AwaitPictures();
          return static_cast<Canvas*>(canvas)->isNew = true;
        });
  }
  ~Canvas() override {
    emscripten_set_webglcontextlost_callback(kCanvas, nullptr, false, nullptr);
    emscripten_set_webglcontextrestored_callback(kCanvas, nullptr, false, nullptr);
    if (Works()) emscripten_webgl_destroy_context(context);
  }
  bool Works() const { return context > 0; }
  void MakeCurrent() override { emscripten_webgl_make_context_current(context); }
  void Begin() override { Page::FitCanvas(); }
  Vec2 Size() const override { return Page::CanvasSize(); }
  bool Visible() const override { return !isMissing; }
  void Swap() override {  // the browser shows the picture once the frame has returned
    if (!std::exchange(hasDrawn, true)) WebReportPicture();
  }
  bool TakeLoss() override {
    if (!std::exchange(isNew, false)) return false;
    EnableLongIndices();
    return true;
  }
  // The browser draws in another process, and a frame waits until all pixels are on their way. That
  // doesn't matter before the first picture.
  size_t UploadLimit() const override { return hasDrawn ? 4 << 20 : SIZE_MAX; }

 private:
  void EnableLongIndices() { emscripten_webgl_enable_extension(context, "OES_element_index_uint"); }

  EMSCRIPTEN_WEBGL_CONTEXT_HANDLE context = 0;
  bool isMissing = false, isNew = false, hasDrawn = false;
};

}  // namespace

std::unique_ptr<Renderer> MakeWindow(const std::string&, Rect, bool) {
  Page::Listen();
  Page::FitCanvas();
  auto surface = std::make_unique<Canvas>();
  if (surface->Works()) return MakeRenderer(std::move(surface));
  Log::Warning("no window: the browser has no WebGL");
  return nullptr;
}
