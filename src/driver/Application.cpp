#include "driver/Application.h"

#include <ctime>

#include "boot/ads/StandInVideo.h"
#include "boot/package/GamePackage.h"
#include "driver/Reset.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/base/Calendar.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/net/Net.h"
#include "engine/platform/Platform.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/text/FontSet.h"
#include "engine/text/PackageFonts.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Surround.h"
#include "features/settings/Language.h"
#include "foundation/BuildSettings.h"
#include "sandbox/Server.h"
#include "ui/KeyActions.h"

namespace {

constexpr int kMostFramesForPictures = 60;
Application* running = nullptr;

double ThreadMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

}  // namespace

Application::Application(Settings settings)
    : window(std::move(settings.window)), saveLock(settings.save) {
  [[maybe_unused]] static const bool polling = (Scene::OnStep(Scene::Step::Poll, Poll), true);
  running = this;
  Preferences::Open(settings.save);
  Texts::SetLocales({"en", "zh"});
  LanguageReset::Restore(window != nullptr);
  GamePackage::Start(settings.package, settings.save);
  if (!settings.account.empty()) BuildSettings.serverUrl = settings.account;
  if (BuildSettings.serverUrl.empty()) {
    std::string saved = settings.save.empty() ? "" : settings.save + "/server.json";
    server = std::make_unique<Sandbox::Server>(saved, settings.package);
    BuildSettings.serverUrl = server->Address();
    BuildSettings.isServerBuiltIn = true;
    BuildSettings.resCDN = server->Address() + "package/";
    BuildSettings.translateUrl = server->Address() + "translate";
  }
  if (!settings.resources.empty()) BuildSettings.resCDN = settings.resources;
  for (std::string* address : {&BuildSettings.serverUrl, &BuildSettings.resCDN})
    if (!address->empty() && !address->ends_with('/')) *address += '/';
  RewardedAdProvider::Library = server ? MakeStandInAdLibrary() : AdLibrary();
  AddPackageFonts(Fonts());
  if (window) speaker = std::make_unique<AudioDevice>();
  Display::SetRenderer(window.get());
  Surround::SetPicture("surround/night");
  Screen::Resize(window ? window->Size() : settings.size, Screen::kLargest);
  Scene::Load("LoadingScene");
}

Application::~Application() {
  ResetGame();
  Display::SetRenderer(nullptr);
  running = nullptr;
}

void Application::SkipTime(int64_t seconds) {
  skippedMilliseconds += seconds * 1000;
  Time::SetUnixMilliseconds(Time::UnixMilliseconds() + seconds * 1000);
}

void Application::Frame() {
  // A remote server answers in real time, so the frames keep to it even without a window.
  bool waits = window || !server;
  Scene::Frame(waits ? Platform::NextFrame(Platform::FramesPerSecond) : 1.0 / framesPerSecond);
  Pointer::EndFrame();
}

void Application::Poll() {
  Net::Poll();
  Assets::Poll();
  Fonts().Poll();
  Preferences::Flush();
  Saves::Poll();
  if (!running) return;
  if (running->server) running->PollServer();
  if (running->window) {
    Time::ReadClock();
    Time::SetUnixMilliseconds(Time::UnixMilliseconds() + running->skippedMilliseconds);
    const bool isVisible = running->window->Visible();
    if (running->speaker) running->speaker->SetSilent(!isVisible);
    const bool isAwake = isVisible && Platform::WakeLock::IsHeld();
    if (std::exchange(running->isAwake, isAwake) != isAwake) Platform::KeepAwake(isAwake);
    for (auto& each : Platform::Poll(Screen::Size())) running->HandleInput(each);
  }
  for (auto& each : std::exchange(running->input, {})) running->HandleInput(each);
}

void Application::PollServer() {
  double start = ThreadMilliseconds();
  isServing = true;
  server->Poll();
  isServing = false;
  serverMilliseconds += ThreadMilliseconds() - start;
}

double Application::ClientMilliseconds() const { return ThreadMilliseconds() - serverMilliseconds; }

bool Application::IsServing() { return running && running->isServing; }

void Application::HandleInput(const InputEvent& event) {
  if (event.kind == InputEvent::Kind::Quit) closed = true;
  if (event.kind == InputEvent::Kind::Blur) {  // a phone may end the game in the background
    Preferences::Flush();
    if (server) server->Save();
  }
  if (event.kind == InputEvent::Kind::Resize) Screen::Resize(event.scroll, Screen::kLargest);
#ifdef DEBUG_KEYS
  if (event.kind == InputEvent::Kind::KeyDown && event.key == Key::P && !Pointer::Selected())
    SavePng(TakePicture(), "Vesk_" + Calendar::Print(Calendar::Now(), "yyyy_M_d_H_m_s") + ".png");
#endif
  // Together with Ctrl, Alt or Super they are shortcuts of the desktop or an input method.
  bool isPress = event.key == Key::Enter || event.key == Key::Space;
  if (isPress && (event.control || event.alt)) return;
  bool isFree = !Pointer::Selected() || event.key == Key::Escape;
  if (event.kind == InputEvent::Kind::KeyDown && isFree && !event.isRepeated) {
    if (event.key == Key::Escape) KeyActions::GoBack();
    if (isPress) KeyActions::PressMainButton();
    if (event.key == Key::Tab) KeyActions::FocusFirstField();
  }
  Pointer::Handle(event);
}

Pixels Application::TakePicture() {
  for (int i = 0; Assets::Busy() && i < kMostFramesForPictures; ++i) Frame();
  if (window) return Display::Capture(*window);
  if (!offscreen) offscreen = MakeOffscreen(int(Screen::Pixels().x), int(Screen::Pixels().y));
  return offscreen ? Display::Capture(*offscreen) : Pixels();
}
