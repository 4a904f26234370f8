#include "driver/Monkey.h"

#include <SDL_keycode.h>
#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <map>
#include <optional>
#include <random>
#include <stdexcept>
#include <utility>

#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/MapSteps.h"
#include "driver/Sight.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/TextInput.h"
#include "progress/guide/GuideManager.h"
#include "ui/UIManager.h"

namespace {

constexpr int kActionsBetweenReturns = 250;
constexpr int kTapsToReturn = 200;  // with the pauses between them, longer than any timeout
constexpr size_t kActionsReported = 20;

const char* const kTextsToType[] = {"Rowan",
                                    "7",
                                    "-1",
                                    "99999999999999999999",
                                    " ",
                                    "a,b,\"c\"",
                                    "{0}%s",
                                    "山谷",
                                    "<color=red><b>loud</size>",
                                    "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"};

std::vector<std::string> OpenScreens() {
  std::vector<std::string> names;
  for (auto& each : UIManager::Instance().Contexts())
    if (each) names.emplace_back(each->Class().name);
  return names;
}

class Monkey {
 public:
  std::set<std::string> reached;

  Monkey(Autopilot& pilot, uint32_t seed) : pilot(pilot), seed(seed), random(seed) {}
  ~Monkey() { Platform::OpenLink = openLink; }

  void Run(int actions) try {
    for (action = 1; action <= actions; ++action) {
      Act();
      PassFrames(Roll(8));
      for (auto& name : OpenScreens()) reached.insert(name);
      if (action % kActionsBetweenReturns == 0 || action == actions) ReturnToMainScene();
    }
  } catch (const std::exception& failure) {
    throw std::runtime_error(
        fmt::format("{}\nin {} with [{}] open, at action {} of seed {}. The last actions:\n  {}",
                    failure.what(), Scene::Name(), fmt::join(OpenScreens(), ", "), action, seed,
                    fmt::join(history, "\n  ")));
  }

 private:
  using Input = InputEvent::Kind;
  using Uses = std::map<std::string, int>;  // by the control's path
  struct Target {
    std::string path;
    Vec2 at;
  };

  // From 0 up to, but not including, `limit`. The game's own random numbers are left alone.
  int Roll(int limit) { return int(random() % uint32_t(limit)); }
  Vec2 RollPointIn(Rect area) {
    float x = float(Roll(1000)) / 1000, y = float(Roll(1000)) / 1000;
    return {area.x + x * area.width, area.y + y * area.height};
  }
  void PassFrames(int count) {
    while (count-- > 0) pilot.Frame();
  }
  void Record(const std::string& what) {
    history.push_back(fmt::format("{}: {}", action, what));
    if (history.size() > kActionsReported) history.pop_front();
  }

  void Act() {
    int percent = Roll(100);
    if (percent < 6) return Wait();
    if (percent < 9) return TapAnywhere();
    if (percent >= 70 && TapBuilding()) return;
    auto target = PickControl(uses, false);
    if (!target) return Wait();
    if (percent < 16) return Drag(*target);
    if (percent < 22) return TapWithTwoFingers(*target);
    if (percent < 24) return Hold(*target);
    Tap(*target);
    if (percent < 30) Tap(*target);
    if (dynamic_cast<TextInput*>(Pointer::Selected())) Type();
  }

  void Wait() {
    int frames = Roll(20) == 0 ? 600 : Roll(90);
    Record(fmt::format("wait {} frames", frames));
    PassFrames(frames);
  }
  void Tap(const Target& target) {
    Record("tap " + target.path);
    pilot.Touch(target.at);
  }
  void TapAnywhere() {
    Vec2 at = RollPointIn({0, 0, Screen::Size().x, Screen::Size().y});
    Tap({fmt::format("at {:.0f},{:.0f}", at.x, at.y), at});
  }
  // The buildings on the guild war's map aren't controls.
  bool TapBuilding() {
    auto points = MapSteps::FindBuildingsInSight();
    if (points.empty()) return false;
    Vec2 at = points[Roll(int(points.size()))];
    Tap({fmt::format("the building at {:.0f},{:.0f}", at.x, at.y), at});
    return true;
  }
  void Hold(const Target& target) {
    Record("hold " + target.path);
    pilot.Touch(target.at, 1);
  }
  void Drag(const Target& target) {
    Vec2 way = RollPointIn({-600, -900, 1200, 1800});
    Record(fmt::format("drag {} {:.0f} {:.0f}", target.path, way.x, way.y));
    pilot.Drag(target.at, way);
  }
  void TapWithTwoFingers(const Target& first) {
    Target second = PickControl(uses, false).value_or(first);
    Record(fmt::format("tap {} and {} at once", first.path, second.path));
    for (Input kind : {Input::Down, Input::Up}) {
      pilot.application.Send({.kind = kind, .position = first.at});
      pilot.Send({.kind = kind, .finger = 1, .position = second.at});
    }
  }
  void Type() {
    int erased = Roll(6);
    std::string text = kTextsToType[Roll(int(std::size(kTextsToType)))];
    bool submits = Roll(2) == 0;
    Record(fmt::format("erase {} and type {}{}", erased, text, submits ? "\\n" : ""));
    while (erased-- > 0) pilot.application.Send({.kind = Input::KeyDown, .key = SDLK_BACKSPACE});
    pilot.Type(submits ? text + "\n" : text);
  }

  // Picks a control that can be touched and counts the use. The less one was used, the likelier.
  std::optional<Target> PickControl(Uses& counts, bool prefersWayOut) {
    std::multimap<int64_t, Node*> ranked;
    for (Node* each : FindControls(*Scene::Root())) {
      int64_t reluctance = 1 + 4 * counts[PathOf(*each)];
      if (prefersWayOut && !LooksLikeWayOut(*each)) reluctance *= 20;
      ranked.emplace(reluctance * (1 + Roll(1000)), each);
    }
    // Hit tests are slow, so a screen that lies under another one's backdrop gets only one.
    std::set<const UIContext*> coveredScreens;
    for (auto [rank, control] : ranked) {
      auto* screen = control->GetInParents<UIContext>();
      if (coveredScreens.contains(screen)) continue;
      Sight sight(*control);
      if (sight.hidden) continue;
      // The middle of a backdrop lies under its dialog.
      Vec2 at = CoversScreen(*control) ? RollPointIn(sight.area) : sight.area.Center();
      const Node* cover = FindCover(*control, at);
      if (!cover) {
        std::string path = PathOf(*control);
        ++counts[path];
        return Target{path, at};
      }
      if (CoversScreen(*cover) && cover->GetInParents<UIContext>() != screen)
        coveredScreens.insert(screen);
    }
    return std::nullopt;
  }

  void ReturnToMainScene() {
    Record("look for the way back");
    Uses tried;
    for (int taps = 0; taps < kTapsToReturn; ++taps) {
      if (FindVisible("AccountInput")) pilot.FillLoginForm();
      auto target = PickControl(tried, true);
      bool isFree = OpenScreens().empty() && !GuideManager::IsGuiding();
      if (target && Scene::Name() == "MainScene" && isFree) return;
      if (target) Tap(*target);
      PassFrames(target ? 20 : 60);
    }
    throw std::runtime_error("no control leads back to the main scene");
  }

  Autopilot& pilot;
  uint32_t seed;
  std::mt19937 random;
  int action = 0;
  Uses uses;
  std::deque<std::string> history;
  // No link may open a browser meanwhile.
  decltype(Platform::OpenLink) openLink =
      std::exchange(Platform::OpenLink, [](const std::string&) {});
};

}  // namespace

std::set<std::string> RunMonkey(Autopilot& pilot, int actions, uint32_t seed) {
  Monkey monkey(pilot, seed);
  monkey.Run(actions);
  return monkey.reached;
}
