#include "driver/Monkey.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <optional>
#include <random>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/ButtonWatch.h"
#include "driver/MapSteps.h"
#include "driver/Script.h"
#include "driver/Sight.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "progress/guide/GuideManager.h"
#include "ui/UIManager.h"
#include "ui/lists/ScrollIntoView.h"

namespace {

constexpr int kShortestTrip = 20, kLongestTrip = 250;  // actions away from the main scene
// After so many of its neighbours were tried, an untried control counts as a tap further away. A
// long list or a crowded screen would otherwise keep the monkey from the rest of the game.
constexpr int kRowsWorthOneTap = 5, kControlsWorthOneTap = 12;
constexpr int kActionsBetweenEvents = 150;  // on average
constexpr int kTapsToReturn = 200;          // with the pauses between them, longer than any timeout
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

bool IsAtLogin() { return Scene::Name() == "LoadingScene"; }

bool IsBeingLed() { return GuideManager::IsGuiding() || Scene::Name() == "MovieScene"; }

// The choice of the server is part of it, because the monkey may have chosen one that is closed.
bool LeadsIntoGame(const Node& control) {
  constexpr std::string_view kNames[] = {"LoginBtn", "ServerMessageBtn", "SelectServerBtn",
                                         "ClickNextBtn"};
  return std::ranges::count(kNames, control.Name()) > 0;
}

// Hashes of a node's path, which stay the same when its screen is made anew.
struct PathHashes {
  size_t own = 0;
  size_t family = 0;  // shared with the same node in the other rows of its list
  size_t screen = 0;  // stays 0 for the main screen
};

PathHashes HashPath(const Node& node) {
  if (!node.Parent()) return {};
  PathHashes above = HashPath(*node.Parent());
  size_t name = std::hash<std::string>()(node.Name());
  size_t place = node.Name().ends_with("(Clone)") ? size_t(node.Index()) : 0;
  return {above.own * 1009 + name + place, above.family * 1009 + name,
          node.Name().ends_with("Context") ? name : above.screen};
}

class Monkey {
 public:
  std::set<std::string> reached;

  Monkey(Autopilot& pilot, uint32_t seed, std::vector<std::string> events)
      : pilot(pilot), seed(seed), random(seed), events(std::move(events)) {}
  ~Monkey() { Platform::OpenLink = openLink; }

  void Run(int actions) try {
    for (action = 1; action <= actions; ++action) {
      if (!events.empty() && (action == 1 || Roll(kActionsBetweenEvents) == 0)) PlayEvent();
      Act();
      // While it learns where controls lead, the monkey gives a screen the time to open.
      PassFrames(aim == Aim::Untried ? 3 + Roll(3) : Roll(8));
      if (action >= nextReturn || action == actions) ReturnToMainScene();
    }
    buttons.RejectSilentButtons();
  } catch (const std::exception& failure) {
    pilot.SavePicture("shots/stuck.png");
    throw std::runtime_error(
        fmt::format("{}\nin {} with [{}] open, at action {} of seed {}. The last actions:\n  {}",
                    failure.what(), Scene::Name(), fmt::join(OpenScreens(), ", "), action, seed,
                    fmt::join(history, "\n  ")));
  }

 private:
  using Input = InputEvent::Kind;
  enum class Aim { LeastUsed, Untried, WayOut };
  struct Experience {
    int uses = 0;
    int distance = 0;  // estimated taps from this control to one that was never tried
  };
  struct Memory {
    std::unordered_map<size_t, Experience> controls;
    std::unordered_map<size_t, int> triedInGroup;  // by family and by screen
    Experience* last = nullptr;
  };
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
    for (NoteScreens(); count-- > 0; NoteScreens()) pilot.Frame();
  }
  void NoteScreens() {
    for (auto& each : UIManager::Instance().Contexts())
      if (each && (!openedByEvent || each.Get() != openedByEvent.Get()))
        reached.emplace(each->Class().name);
  }
  void Record(const std::string& what) {
    history.push_back(fmt::format("{}: {}", action, what));
    Log::Debug("monkey {}", history.back());
    if (history.size() > kActionsReported) history.pop_front();
  }

  void PlayEvent() {
    std::string steps = events[Roll(int(events.size()))];
    bool opensScreen = steps.find("open ") != steps.npos;
    if (opensScreen || steps.find("tap ") != steps.npos) ReturnToMainScene();
    Record(steps);
    std::ranges::replace(steps, ';', '\n');
    Script script("event", steps);
    try {
      script.Play(pilot);
    } catch (const std::runtime_error& obstacle) {
      // What the monkey has done before, such as leaving the guild, may rule an event out.
      if (std::string_view(obstacle.what()).find("the log has an error") != std::string_view::npos)
        throw;
      Record(fmt::format("give up {}", obstacle.what()));
    }
    auto& screens = UIManager::Instance().Contexts();
    if (opensScreen && !screens.empty()) openedByEvent = screens.front();
  }

  void Act() {
    // The login has few screens, and with another account the monkey would start from nothing.
    if (IsAtLogin() && Roll(10) == 0) return ReturnToMainScene();
    int percent = Roll(100);
    if (percent < 6) return Wait();
    if (percent < 9) return TapAnywhere();
    if (percent >= 70 && TapBuilding()) return;
    auto target = percent < 19 ? PickControl(gestures, Aim::LeastUsed) : PickControl(taps, aim);
    if (!target) return Wait();
    if (percent < 14) return Drag(*target);
    if (percent < 17) return TapWithTwoFingers(*target);
    if (percent < 19) return Hold(*target);
    Tap(*target);
    if (percent < 24) Tap(*target);
    if (dynamic_cast<TextInput*>(Pointer::Selected())) Type();
  }

  void Wait() {
    int frames = Roll(20) == 0 ? 600 : Roll(90);
    Record(fmt::format("wait {} frames", frames));
    PassFrames(frames);
  }
  void Tap(const Target& target) {
    Record("tap " + target.path);
    buttons.Touch(target.at);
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
    Target second = PickControl(gestures, Aim::LeastUsed).value_or(first);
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
    while (erased-- > 0) pilot.application.Send({.kind = Input::KeyDown, .key = Key::Backspace});
    pilot.Type(submits ? text + "\n" : text);
  }

  // The control with the lowest result is picked.
  int64_t RollReluctance(const Node& control, const Experience& known, Aim goal) {
    bool isWayOut = LooksLikeWayOut(control) || LeadsIntoGame(control);
    if (goal == Aim::Untried) return (known.distance + isWayOut) * 1000 + Roll(1050);
    int64_t reluctance = 1 + 4 * known.uses;
    if (goal == Aim::WayOut && !isWayOut) reluctance *= 20;
    return reluctance * (1 + Roll(1000));
  }

  // Picks a control that can be touched, scrolling to it if need be, and counts the use.
  std::optional<Target> PickControl(Memory& memory, Aim goal) {
    struct Candidate {
      int64_t reluctance;
      Node* control;
    };
    std::vector<Candidate> ranked;
    for (Node* each : FindControls(*Scene::Root())) {
      PathHashes hashes = HashPath(*each);
      Experience& known = memory.controls[hashes.own];
      if (known.uses == 0)
        known.distance = memory.triedInGroup[hashes.family] / kRowsWorthOneTap +
                         memory.triedInGroup[hashes.screen] / kControlsWorthOneTap;
      ranked.push_back({RollReluctance(*each, known, goal), each});
    }
    std::ranges::stable_sort(ranked, {}, &Candidate::reluctance);
    // Hit tests are slow, so a screen that lies under another one's backdrop gets only one.
    std::set<const UIContext*> coveredScreens;
    for (auto [reluctance, control] : ranked) {
      auto* screen = control->GetInParents<UIContext>();
      if (coveredScreens.contains(screen)) continue;
      bool scrolls = Sight(*control).hidden;
      if (scrolls && (goal == Aim::WayOut || !IsScrolledAway(*control))) continue;
      const Node& touched = scrolls ? *control->GetInParents<ScrollView>()->node : *control;
      Sight sight(touched);
      if (sight.hidden) continue;
      // The middle of a backdrop lies under its dialog.
      Vec2 at = CoversScreen(touched) ? RollPointIn(sight.area) : sight.area.Center();
      if (const Node* cover = FindCover(touched, at)) {
        if (CoversScreen(*cover) && cover->GetInParents<UIContext>() != screen)
          coveredScreens.insert(screen);
        continue;
      }
      CountUse(memory, HashPath(*control));
      std::string path = PathOf(*control);
      return Target{path, scrolls ? ScrollTo(*control).value_or(at) : at};
    }
    return std::nullopt;
  }

  // The control that was used before this one is a tap further from anything untried.
  static void CountUse(Memory& memory, PathHashes hashes) {
    Experience& used = memory.controls[hashes.own];
    if (used.uses++ == 0) {
      ++memory.triedInGroup[hashes.family];
      if (hashes.screen) ++memory.triedInGroup[hashes.screen];
    }
    if (memory.last) memory.last->distance = used.distance + 1;
    used.distance = std::max(used.distance, 1);
    memory.last = &used;
  }

  // Returns where the control lies afterwards, unless its list has dropped it.
  std::optional<Vec2> ScrollTo(Node& control) {
    Record("scroll to " + PathOf(control));
    Ref<Node> watched = &control;
    ScrollIntoView(control);
    PassFrames(1);
    if (!watched || Sight(*watched).hidden) return std::nullopt;
    return Sight(*watched).area.Center();
  }

  void ReturnToMainScene() {
    Record("look for the way back");
    nextReturn = action + kShortestTrip + Roll(kLongestTrip - kShortestTrip);
    taps.last = nullptr;
    aim = Roll(4) == 0 ? Aim::LeastUsed : Aim::Untried;
    Memory tried;
    // The opening and any number of tutorials may be waiting, each to be followed to its end.
    for (int effort = 0; effort < 10 * kTapsToReturn; effort += IsBeingLed() ? 1 : 10) {
      if (IsAtLogin()) PrepareLogin();
      // The game begins only after a second without a touch.
      if (FindVisible("RoleNameInputField")) PassFrames(75);
      auto target = PickControl(tried, Aim::WayOut);
      bool isFree = OpenScreens().empty() && !GuideManager::IsGuiding();
      if (target && Scene::Name() == "MainScene" && isFree) {
        pilot.CheckDots();
        return pilot.ThrowIfErrorLogged();
      }
      if (target) Tap(*target);
      // At any frame rate this ends before the automatic mode shows its next piece.
      double next = Time::Real() + (target ? 0.33 : 1);
      while (Time::Real() < next) PassFrames(1);
    }
    throw std::runtime_error("no control leads back to the main scene");
  }

  // The monkey may have changed the form or withdrawn its consent.
  void PrepareLogin() {
    if (FindVisible("AccountInput")) pilot.FillLoginForm();
    if (Node* consent = FindVisible("AgreeCheckbox")) consent->Get<Toggle>()->SetOn(true);
  }

  Autopilot& pilot;
  ButtonWatch buttons{pilot};
  uint32_t seed;
  std::mt19937 random;
  std::vector<std::string> events;
  int action = 0, nextReturn = kLongestTrip;
  Aim aim = Aim::LeastUsed;
  Memory taps, gestures;
  Ref<UIContext> openedByEvent;  // doesn't count as reached
  std::deque<std::string> history;
  // No link may open a browser meanwhile.
  decltype(Platform::OpenLink) openLink =
      std::exchange(Platform::OpenLink, [](const std::string&) {});
};

}  // namespace

std::set<std::string> RunMonkey(Autopilot& pilot, int actions, uint32_t seed,
                                const std::vector<std::string>& events) {
  Monkey monkey(pilot, seed, events);
  monkey.Run(actions);
  return monkey.reached;
}
