#include "engine/platform/web/Page.h"

#include <emscripten/html5.h>

#include <algorithm>
#include <utility>

#include "engine/base/Saves.h"
#include "engine/platform/Platform.h"

extern "C" {
void WebOpenSaves(const char* folder);
void WebKeepSaves();
}

namespace {

constexpr double kSavePause = 3000;  // milliseconds

void (*whenOpened)(bool isAlone) = nullptr;
std::function<void()> runFrame;
bool isInFrame = false;

// The screen may refresh more often than the game draws.
void RunFrameWhenDue() {
  static double due = 0, savedAt = 0;
  double now = emscripten_get_now(), frame = 1000.0 / Platform::FramesPerSecond;
  if (now < due - frame / 4) return;
  due = std::max(due, now - frame) + frame;
  Page::RunFrameNow();
  if (now - savedAt < kSavePause) return;
  savedAt = now;
  Page::KeepSaves();
}

// No frames follow in the background, and the browser may end the page there at any time.
EM_BOOL KeepSavesWhenHidden(int, const EmscriptenVisibilityChangeEvent* event, void*) {
  if (!event->hidden) return false;
  Page::RunFrameNow();
  Page::KeepSaves();
  return false;
}

}  // namespace

void Page::OpenSaves(const char* folder, void (*opened)(bool isAlone)) {
  whenOpened = opened;
  Saves::keepsBackups = false;
  WebOpenSaves(folder);
}

void Page::KeepSaves() { WebKeepSaves(); }

void Page::RunFrames(std::function<void()> frame) {
  runFrame = std::move(frame);
  emscripten_set_visibilitychange_callback(nullptr, false, KeepSavesWhenHidden);
  emscripten_set_main_loop(RunFrameWhenDue, 0, false);
}

// An error that nothing catches, such as a lack of memory, leaves the frame open. The game may be
// half changed then, so no other frame follows, and what was saved before stays.
void Page::RunFrameNow() {
  if (!runFrame || isInFrame) return;
  isInFrame = true;
  runFrame();
  isInFrame = false;
}

extern "C" EMSCRIPTEN_KEEPALIVE bool WebHasCrashed() { return isInFrame; }

extern "C" EMSCRIPTEN_KEEPALIVE void WebSavesOpened(bool isAlone) { whenOpened(isAlone); }

extern "C" EMSCRIPTEN_KEEPALIVE void WebSavesFailed(bool isDiskFull) {
  Saves::NoteProblem(isDiskFull ? Saves::Problem::DiskFull : Saves::Problem::NotKept);
}
