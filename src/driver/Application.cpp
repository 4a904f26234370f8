#include "driver/Application.h"

#include "engine/assets/Assets.h"
#include "engine/base/Preferences.h"
#include "engine/net/Net.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/text/FontSet.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"

namespace {

constexpr int kFramesPerSecond = 60;
Application* running = nullptr;

}  // namespace

Application::Application(const std::string& package, int width, int height, bool inWindow) {
  [[maybe_unused]] static const bool polling = (Scene::OnStep(Scene::Step::Poll, Poll), true);
  running = this;
  Assets::Open(package);
  Views::Forget();
  for (const char* name : {"vale-text", "vale-bold", "vale-cjk"}) {
    if (Fonts().Find(name)) continue;
    Fonts().Add(name, [name] {
      std::string bytes = Assets::Read(name);
      return std::vector<uint8_t>(bytes.begin(), bytes.end());
    });
  }
  if (inWindow) window = MakeWindow("Vale", width, height);
  Display::SetRenderer(window.get());
  Screen::Resize(window ? window->Size() : Vec2{float(width), float(height)});
  Scene::Load("LoadingScene");
}

Application::~Application() {
  Scene::Clear();
  Pointer::Reset();
  Preferences::Flush();
  Display::SetRenderer(nullptr);
  running = nullptr;
}

void Application::Frame() {
  Scene::Frame(window ? Platform::NextFrame(kFramesPerSecond) : 1.0 / kFramesPerSecond);
  Pointer::EndFrame();
}

void Application::Poll() {
  Assets::Poll();
  Net::Poll();
  if (!running) return;
  if (running->window)
    for (auto& each : Platform::Poll(Screen::Size())) running->Handle(each);
  for (auto& each : std::exchange(running->input, {})) running->Handle(each);
}

void Application::Handle(const InputEvent& event) {
  if (event.kind == InputEvent::Kind::Quit) closed = true;
  if (event.kind == InputEvent::Kind::Resize) Screen::Resize(event.scroll);
  Pointer::Handle(event);
}

Pixels Application::Picture() {
  if (window) return Display::Capture(*window);
  Vec2 size = Screen::Pixels();
  if (!offscreen) offscreen = MakeOffscreen(int(size.x), int(size.y));
  return offscreen ? Display::Capture(*offscreen) : Pixels();
}
