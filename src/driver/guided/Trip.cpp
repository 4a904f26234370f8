#include "driver/guided/Trip.h"

#include <algorithm>

#include "driver/Autopilot.h"
#include "driver/MapSteps.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "driver/guided/GuidedFinger.h"
#include "driver/guided/Recollection.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "field/forge/ChestOpenUIView.h"
#include "ui/UIManager.h"
#include "ui/lists/ScrollIntoView.h"

namespace {

// In seconds.
constexpr double kReadingTime = 0.6, kLingering = 1.4, kGliding = 3, kAfterFight = 6;
constexpr double kLongestFight = 120, kLongestVisit = 90, kLongestTrip = 300;

constexpr int kMostTapsOnADot = 12, kMostTapsOnAnOffer = 10, kMostGuesses = 6, kMostScrolls = 6;
constexpr int kMostVisits = 20, kMostFruitlessVisits = 2;

}  // namespace

Trip::Trip(Autopilot& pilot, GuidedFinger& finger, Recollection& memory, Cause cause, Node* dot)
    : pilot(pilot),
      finger(finger),
      memory(memory),
      cause(cause),
      end(start + kLongestTrip),
      isPromised(cause == Cause::Dot || cause == Cause::Quest) {
  if (dot) firstDot = dot;
}

bool Trip::IsAwaitingScreen() const {
  return cause != Cause::None && visitsByClass.empty() && Time::Real() < start + kLingering;
}

void Trip::WatchDots() {
  for (auto* dot : {&firstDot, &lastDot}) {
    if (!*dot || (**dot && (**dot)->Active())) continue;
    dot->reset();
    ++fruit;
  }
}

// The screen that opened last comes first. One that lies under another can't be tapped.
bool Trip::LookAtScreens() {
  std::erase_if(visits, [](const Visit& visit) { return !visit.screen; });
  auto screens = UIManager::Instance().Contexts();
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!*screen) continue;
    Visit& visit = VisitOf(screen->Get());
    if (Time::Real() < visit.opened + kReadingTime) return false;
    if (visit.lastTapped) visit.taps[visit.lastTapped].wasFruitful = fruit > visit.fruitAtLastTap;
    // The automatic mode brings its pieces wherever the player is.
    bool isWorthALook = dynamic_cast<ChestOpenUIContext*>(screen->Get()) ||
                        (visit.isWorthALook && Time::Real() < std::min(end, visit.end));
    if (isWorthALook && (TryDoor(visit) || TakeOffer(visit))) return true;
    if (IsWatchingFight(visit)) return true;
    if (Time::Real() < visit.busyUntil) return false;
    if (isWorthALook && (PickBuilding(visit) || TryTab(visit) || Scroll(visit) || Guess(visit)))
      return true;
    if (Leave(visit)) return true;
  }
  return false;
}

// Some dots only lead on to a button, so each is judged by all that has followed it.
void Trip::JudgeDots() {
  for (auto& [path, fruitBefore] : followedDots) memory.RememberDot(path, fruit > fruitBefore);
}

// The player skips a fight when that is offered, and stays a moment for its result.
bool Trip::IsWatchingFight(Visit& visit) {
  if (!Cues::IsFightIn(*visit.screen) || Time::Real() > visit.lastTap + kLongestFight) return false;
  finger.TapGoldButton(*visit.screen->node);
  visit.end = std::max(visit.end, Time::Real() + 2 * kAfterFight);
  visit.busyUntil = Time::Real() + kAfterFight;
  return true;
}

Trip::Visit& Trip::VisitOf(UIContext* screen) {
  for (auto& visit : visits)
    if (visit.screen.Get() == screen) return visit;
  Visits& earlier = visitsByClass[screen->Class().name];
  if (std::exchange(earlier.fruitAtLast, fruit) == fruit) ++earlier.fruitless;
  bool isWorthALook = ++earlier.count <= kMostVisits && earlier.fruitless < kMostFruitlessVisits;
  // The time for a feature is shared by the screens that open above it.
  double now = Time::Real();
  double leaveAt = Cues::IsMenu(screen->Class().name) ? end : now + kLongestVisit;
  if (!visits.empty()) leaveAt = std::min(leaveAt, visits.back().end);
  return visits.emplace_back(
      Visit{screen, isWorthALook, isPromised, fruit, now, leaveAt, now + kLingering, now});
}

bool Trip::TapInScreen(Visit& visit, Node* control, int mostTaps) {
  int32_t id = control->InstanceId();
  Taps& taps = visit.taps[id];
  if (taps.count >= mostTaps || !taps.wasFruitful) return false;
  if (Sight(*control).hidden) ScrollIntoView(*control);
  if (!finger.Tap(control)) return false;
  ++taps.count;
  lastDot.reset();
  visit.lastTapped = id;
  visit.lastTap = Time::Real();
  visit.fruitAtLastTap = fruit;
  pilot.Wait(kReadingTime);
  visit.busyUntil = Time::Real() + kLingering;
  return true;
}

bool Trip::FollowDot(Visit& visit, int mostTaps) {
  for (auto [dot, control] : memory.DotsWorthATry(*visit.screen->node)) {
    if (Cues::IsChosenTab(*control)) continue;
    Ref<Node> followed = dot;
    std::string path = PathOf(*control);
    if (!TapInScreen(visit, control, mostTaps)) continue;
    lastDot = followed;
    followedDots.emplace(path, visit.fruitAtLastTap);
    visit.isPromised = isPromised = true;
    return true;
  }
  return false;
}

bool Trip::TakeInvitation(Visit& visit, int mostTaps) {
  for (Node* control : FindControls(*visit.screen->node)) {
    if (!Cues::IsInviting(*control) || !TapInScreen(visit, control, mostTaps)) continue;
    isPromised = visit.isPromised && fruit == visit.fruitAtStart;
    visit.busyUntil += kLingering;
    return true;
  }
  return false;
}

bool Trip::Choose(Visit& visit, int mostTaps) {
  return std::ranges::any_of(Cues::FindChoices(*visit.screen),
                             [&](Node* choice) { return TapInScreen(visit, choice, mostTaps); });
}

// The buildings of the guild war lie in the world and not among the controls.
bool Trip::PickBuilding(Visit& visit) try {
  if (visit.screen->Class().name != std::string_view("DezariDozerorGamePlayUIContext") ||
      std::exchange(visit.hasPickedBuilding, true))
    return false;
  MapSteps::TapCell(pilot, MapSteps::FindBuilding("front"));
  return true;
} catch (const MapSteps::Obstacle&) {
  return !visit.screen;  // the map may have closed meanwhile
}

// Each dot and gold button has its turn before any has another.
bool Trip::TakeOffer(Visit& visit) {
  for (int round : {1, 2, kMostTapsOnADot})
    if (FollowDot(visit, round) || Choose(visit, round) ||
        TakeInvitation(visit, std::min(round, kMostTapsOnAnOffer)))
      return true;
  return false;
}

bool Trip::TryDoor(Visit& visit) {
  if (cause != Cause::Round || !Cues::IsMenu(visit.screen->Class().name)) return false;
  for (Node* control : FindControls(*visit.screen->node)) {
    if (!control->Get<Button>() || Cues::IsWayOut(*control)) continue;
    std::string path = PathOf(*control);
    if (memory.doorsTried.contains(path) || !TapInScreen(visit, control, 1)) continue;
    memory.doorsTried.insert(path);
    hasTriedDoor = true;
    isPromised = false;
    return true;
  }
  return false;
}

bool Trip::TryTab(Visit& visit) {
  if (cause != Cause::Round) return false;
  return std::ranges::any_of(FindControls(*visit.screen->node), [&](Node* control) {
    return Cues::IsOtherTab(*control) && TapInScreen(visit, control, 1);
  });
}

// The dot behind a promise may lie further down a list.
bool Trip::Scroll(Visit& visit) {
  if (!visit.isPromised || fruit > visit.fruitAtStart || visit.scrolls >= kMostScrolls)
    return false;
  for (Node* control : FindControls(*visit.screen->node)) {
    auto* list = control->Get<ScrollView>();
    if (!list || !list->Vertical() || !CanBeTouched(*control)) continue;
    Rect area = Sight(*control).area;
    if (ScreenRect(*list->Content()).y >= area.y - 1) continue;
    pilot.Drag(area.Center(), {0, area.height / 2});
    pilot.Wait(kGliding);
    ++visit.scrolls;
    return true;
  }
  return false;
}

// Where a promise has led to nothing yet, the other buttons are tried.
bool Trip::Guess(Visit& visit) {
  if (!visit.isPromised || fruit > visit.fruitAtStart || visit.guesses >= kMostGuesses ||
      Cues::IsMenu(visit.screen->Class().name))
    return false;
  auto controls = FindControls(*visit.screen->node);
  std::ranges::stable_partition(controls, [](Node* each) { return Cues::IsPlainButton(*each); });
  for (Node* control : controls) {
    if (!control->Get<Button>() || Cues::IsWayOut(*control) || Cues::IsFace(*control) ||
        !TapInScreen(visit, control, 1))
      continue;
    ++visit.guesses;
    isPromised = false;
    // A gold button may have been waiting for a choice.
    if (!visit.screen) return true;
    for (Node* other : FindControls(*visit.screen->node))
      if (Cues::IsGoldButton(*other)) visit.taps.erase(other->InstanceId());
    return true;
  }
  return false;
}

// Tries the ways out in turn. Failing those, any button may be one.
bool Trip::Leave(Visit& visit) {
  auto controls = FindControls(*visit.screen->node);
  auto reluctance = [&](Node* control) {
    return visit.taps[control->InstanceId()].count + (Cues::IsWayOut(*control) ? 0 : 3);
  };
  std::ranges::stable_sort(controls, {}, reluctance);
  for (Node* control : controls) {
    if (Cues::IsFightShown() && reluctance(control) > 2) break;
    Taps& taps = visit.taps[control->InstanceId()];
    if (!control->Get<Button>() || !finger.Tap(control)) continue;
    lastDot.reset();
    isPromised = false;
    // A screen that can't be left offers nothing.
    return ++taps.count <= 3;
  }
  return false;
}
