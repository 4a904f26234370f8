#include "engine/platform/Platform.h"

#include <emscripten/html5.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <utility>

#include "engine/base/Time.h"
#include "engine/platform/web/Page.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Screen.h"

extern "C" {
void WebListenForText();
void WebStartText(float left, float top, float height, bool isSecret);  // in points of the page
void WebStopText();
void WebKeepAwake(bool awake);
void WebShowError(const char* text);
void WebCopy(const char* text);
char* WebCopied();  // must be freed
void WebOpenLink(const char* address);
void WebShare(const char* text, const char* picturePath, const char* link);
float WebUnsafeEdge(bool top);  // in points of the page
}

namespace Platform {
namespace {

using Kind = InputEvent::Kind;

constexpr const char* kCanvas = "#canvas";
const char* const kWindow = EMSCRIPTEN_EVENT_TARGET_WINDOW;

std::vector<InputEvent> pending;
Vec2 units{1, 1};           // of the screen, as last polled
std::vector<long> fingers;  // touching now, by the browser's number; a free place is -1
bool isMouseDown = false;
double frameBegan = 0;  // in the browser's milliseconds, as its events count them
Vec2 canvasSize{1, 1};  // in pixels, from the next frame that is shown
Vec2 fittedSize;        // what it has now

std::function<void(const std::string&)> onShared;  // of the last post

Vec2 PageSize() {
  double width = 1, height = 1;
  emscripten_get_element_css_size(kCanvas, &width, &height);
  return {float(width), float(height)};
}

// `x` and `y` are points of the page, counted from the canvas's top left corner.
Vec2 ToUnits(long x, long y) {
  Vec2 size = PageSize();
  Rect screen = FitScreen(units, size);
  return (Vec2{float(x), size.y - float(y)} - screen.Min()) / (screen.width / units.x);
}

// Returns when an event happened, by the game's clock.
double TimeOf(double timestamp) { return Time::Real() + (timestamp - frameBegan) / 1000; }

EM_BOOL OnTouch(int type, const EmscriptenTouchEvent* event, void*) {
  for (int i = 0; i < event->numTouches; ++i) {
    const EmscriptenTouchPoint& touch = event->touches[i];
    if (!touch.isChanged) continue;
    auto finger = std::find(fingers.begin(), fingers.end(), touch.identifier);
    if (finger == fingers.end()) finger = std::find(fingers.begin(), fingers.end(), -1);
    if (finger == fingers.end()) finger = fingers.insert(finger, -1);
    *finger = touch.identifier;
    InputEvent input{.kind = Kind::Down,
                     .finger = int(finger - fingers.begin()),
                     .time = TimeOf(event->timestamp),
                     .position = ToUnits(touch.targetX, touch.targetY)};
    if (type == EMSCRIPTEN_EVENT_TOUCHMOVE) input.kind = Kind::Move;
    if (type == EMSCRIPTEN_EVENT_TOUCHEND) input.kind = Kind::Up;
    if (type == EMSCRIPTEN_EVENT_TOUCHCANCEL) input.kind = Kind::Cancel;
    if (input.kind == Kind::Up || input.kind == Kind::Cancel) *finger = -1;
    pending.push_back(input);
  }
  if (type == EMSCRIPTEN_EVENT_TOUCHEND) Page::RunFrameNow();
  return true;
}

EM_BOOL OnMouse(int type, const EmscriptenMouseEvent* event, void*) {
  constexpr int kLeftButton = 0, kLeftIsHeld = 1;
  Kind kind = Kind::Move;
  if (type == EMSCRIPTEN_EVENT_MOUSEDOWN) {
    if (event->button != kLeftButton) return false;
    kind = Kind::Down;
  } else if (!isMouseDown) {
    return false;
  } else if (!(event->buttons & kLeftIsHeld)) {
    // Where this isn't told at once, another window has seen the button go up.
    kind = type == EMSCRIPTEN_EVENT_MOUSEUP ? Kind::Up : Kind::Cancel;
  }
  isMouseDown = kind == Kind::Down || kind == Kind::Move;
  pending.push_back({.kind = kind,
                     .time = TimeOf(event->timestamp),
                     .position = ToUnits(event->targetX, event->targetY)});
  if (kind == Kind::Up) Page::RunFrameNow();
  return true;
}

EM_BOOL OnWheel(int, const EmscriptenWheelEvent* event, void*) {
  constexpr double kPointsOfAStep = 100;
  bool countsPoints = event->deltaMode == DOM_DELTA_PIXEL;
  double scale = countsPoints ? -1 / kPointsOfAStep : -1;
  pending.push_back({.kind = Kind::Wheel,
                     .position = ToUnits(event->mouse.targetX, event->mouse.targetY),
                     .scroll = {float(event->deltaX * scale), float(event->deltaY * scale)}});
  return true;
}

EM_BOOL OnResize(int, const EmscriptenUiEvent*, void*) {
  Vec2 size = PageSize();
  // More pixels than units would only cost power, because the pictures aren't drawn any finer.
  float most = std::max(Screen::kDesign.x / size.x, Screen::kDesign.y / size.y);
  float scale = std::min(float(emscripten_get_device_pixel_ratio()), std::max(1.f, most));
  canvasSize = {std::round(size.x * scale), std::round(size.y * scale)};  // as the browser does
  Screen::SetUnsafeEdges(WebUnsafeEdge(true) * scale, WebUnsafeEdge(false) * scale);
  pending.push_back({.kind = Kind::Resize, .scroll = canvasSize});
  return false;
}

EM_BOOL OnBlur(int, const EmscriptenFocusEvent*, void*) {
  pending.push_back({.kind = Kind::Blur});
  return false;
}

EM_BOOL OnVisibility(int, const EmscriptenVisibilityChangeEvent* event, void*) {
  pending.push_back({.kind = event->hidden ? Kind::Blur : Kind::Focus});
  // The browser may have dropped the picture meanwhile.
  if (!event->hidden) OnResize(0, nullptr, nullptr);
  return false;
}

void SharePost(const SharedPost& post, std::function<void(const std::string&)> done) {
  onShared = std::move(done);
  WebShare(post.text.c_str(), post.picturePath.c_str(), post.link.c_str());
}

}  // namespace
}  // namespace Platform

void Page::Listen() {
  using namespace Platform;
  Share = SharePost;
  emscripten_set_touchstart_callback(kCanvas, nullptr, false, OnTouch);
  emscripten_set_touchmove_callback(kCanvas, nullptr, false, OnTouch);
  emscripten_set_touchend_callback(kCanvas, nullptr, false, OnTouch);
  emscripten_set_touchcancel_callback(kCanvas, nullptr, false, OnTouch);
  emscripten_set_mousedown_callback(kCanvas, nullptr, false, OnMouse);
  // A drag may leave the canvas.
  emscripten_set_mousemove_callback(kWindow, nullptr, false, OnMouse);
  emscripten_set_mouseup_callback(kWindow, nullptr, false, OnMouse);
  emscripten_set_wheel_callback(kCanvas, nullptr, false, OnWheel);
  emscripten_set_blur_callback(kWindow, nullptr, false, OnBlur);
  emscripten_set_resize_callback(kWindow, nullptr, false, OnResize);
  emscripten_set_visibilitychange_callback(nullptr, false, OnVisibility);
  WebListenForText();
  OnResize(0, nullptr, nullptr);
}

void Page::FitCanvas() {
  using namespace Platform;
  if (std::exchange(fittedSize, canvasSize) == canvasSize) return;
  emscripten_set_canvas_element_size(kCanvas, int(canvasSize.x), int(canvasSize.y));
}

Vec2 Page::CanvasSize() { return Platform::fittedSize; }

namespace Platform {

std::vector<InputEvent> Poll(Vec2 screen) {
  units = screen;
  return std::exchange(pending, {});
}

void StartText(Rect caret, bool isSecret) {
  units = Screen::Size();  // a frame that resizes it has polled before
  Vec2 size = PageSize();
  Rect screen = FitScreen(units, size);
  float scale = screen.width / units.x;
  WebStartText(screen.x + caret.x * scale, size.y - screen.y - caret.Top() * scale,
               caret.height * scale, isSecret);
}

void StopText() { WebStopText(); }
void KeepAwake(bool awake) { WebKeepAwake(awake); }
void ShowFatalError(const std::string& text) { WebShowError(text.c_str()); }
std::string DataFolder() { return "/save"; }

// The browser calls each frame when it is due.
double NextFrame(int) {
  static double last = emscripten_get_now();
  frameBegan = emscripten_get_now();
  return (frameBegan - std::exchange(last, frameBegan)) / 1000;
}

std::function<void(const std::string&)> SetClipboard = [](const std::string& text) {
  WebCopy(text.c_str());
};

std::function<std::string()> GetClipboard = [] {
  std::unique_ptr<char, decltype(&std::free)> text(WebCopied(), std::free);
  return std::string(text.get());
};

std::function<void(const std::string&)> OpenLink = [](const std::string& address) {
  WebOpenLink(address.c_str());
};

}  // namespace Platform

// Called by the page's listeners.
extern "C" {

EMSCRIPTEN_KEEPALIVE void WebNoteShared(const char* result) { Platform::onShared(result); }

EMSCRIPTEN_KEEPALIVE void WebTypeText(const char* text, bool isComposed) {
  using Platform::Kind;
  Platform::pending.push_back({.kind = isComposed ? Kind::Composition : Kind::Text, .text = text});
}

EMSCRIPTEN_KEEPALIVE void WebPressKey(int key, bool shift, bool control, bool alt,
                                      bool isRepeated) {
  for (auto kind : {Platform::Kind::KeyDown, Platform::Kind::KeyUp})
    Platform::pending.push_back({.kind = kind,
                                 .key = Key(key),
                                 .shift = shift,
                                 .control = control,
                                 .alt = alt,
                                 .isRepeated = isRepeated});
}
}
