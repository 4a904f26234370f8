#include "driver/guided/Trip.h"

#include <algorithm>

#include "data/DataManager.h"
#include "driver/Autopilot.h"
#include "driver/MapSteps.h"
#include "driver/Sight.h"
#include "driver/guided/GuidedFinger.h"
#include "driver/guided/Recollection.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/lists/ScrollIntoView.h"

namespace {

// In seconds.
constexpr double kReadingTime = 0.6, kLingering = 1.4, kGliding = 3, kAfterFight = 6,
                 kAfterVideo = 4;
constexpr double kLongestFight = 120, kLongestVisit = 90, kLongestTrip = 300;

constexpr int kMostTapsOnADot = 12, kMostTapsOnAnOffer = 10, kMostGuesses = 6, kMostScrolls = 6;
constexpr int kMostVisits = 20, kMostFruitlessVisits = 2;

bool HasGoneOut(const Ref<Node>& dot) { return dot.Expired() || (dot && !dot->Active()); }

}  // namespace

Trip::Trip(Autopilot& pilot, GuidedFinger& finger, Recollection& memory, Cause cause,
           const Cues::LitDot* dot)
    : pilot(pilot),
      finger(finger),
      memory(memory),
      cause(cause),
      end(start + kLongestTrip),
      isPromised(cause == Cause::Dot || cause == Cause::Quest) {
  for (auto& [id, count] : Player().GameData->Asserts) items[id] = count;
  if (!dot) return;
  firstDot = dot->dot;
  followedDots.emplace(dot->path, fruit);
}

bool Trip::IsAwaitingScreen() const {
  return cause != Cause::None && visitsByClass.empty() && Time::Real() < start + kLingering;
}

// The automatic mode's stamina and gold are no fruit of a trip.
void Trip::WatchForFruit() {
  for (auto& [id, count] : Player().GameData->Asserts) {
    int64_t gain = count - std::exchange(items[id], count);
    if ((gain < 0 && id != Props::Stamina) || (gain > 0 && id != Props::Gold)) ++fruit;
  }
  for (Ref<Node>* dot : {&firstDot, &lastDot}) {
    if (!HasGoneOut(*dot)) continue;
    *dot = nullptr;
    ++fruit;
  }
}

void Trip::AwaitPrize() {
  ++fruit;
  for (auto& visit : visits) visit.busyUntil = Time::Real() + kAfterVideo;
}

// Some dots only lead on to a button, so each is judged by all that has followed it.
void Trip::JudgeDots() const {
  for (auto& [path, fruitBefore] : followedDots) memory.RememberDot(path, fruit > fruitBefore);
}

// The screen that opened last comes first. One that lies under another can't be tapped.
bool Trip::LookAtScreens() {
  std::erase_if(visits, [](const Visit& visit) { return !visit.screen; });
  auto screens = UIManager::Instance().Contexts();
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!*screen) continue;
    Visit& visit = VisitOf(screen->Get());
    if (Time::Real() < visit.opened + kReadingTime) return false;
    JudgeLastTap(visit);
    // The hero finds pieces all the time, so their dialog must not count as dull.
    bool isWorthALook = dynamic_cast<ChestOpenUIContext*>(screen->Get()) ||
                        (visit.isWorthALook && Time::Real() < std::min(end, visit.end));
    if (isWorthALook && (TryDoor(visit) || TakeOffer(visit))) return true;
    if (WatchFight(visit)) return true;
    if (Time::Real() < visit.busyUntil) return false;
    if (isWorthALook && (PickBuilding(visit) || BeCurious(visit) || Scroll(visit) || Guess(visit)))
      return true;
    if (Leave(visit)) return true;
  }
  return false;
}

Trip::Visit& Trip::VisitOf(UIContext* screen) {
  for (auto& visit : visits)
    if (visit.screen.Get() == screen) return visit;
  Visits& earlier = visitsByClass[screen->Class().name];
  if (std::exchange(earlier.fruitAtLast, fruit) == fruit) ++earlier.fruitless;
  double now = Time::Real();
  Visit visit{.screen = screen, .isPromised = isPromised, .fruitAtStart = fruit};
  visit.isWorthALook = ++earlier.count <= kMostVisits && earlier.fruitless < kMostFruitlessVisits;
  visit.opened = visit.lastTap = now;
  visit.busyUntil = now + kLingering;
  // The time for a feature is shared by the screens that open above it.
  visit.end = Cues::IsMenu(screen->Class().name) ? end : now + kLongestVisit;
  if (!visits.empty()) visit.end = std::min(visit.end, visits.back().end);
  return visits.emplace_back(std::move(visit));
}

void Trip::JudgeLastTap(Visit& visit) const {
  if (visit.lastTapped) visit.taps[visit.lastTapped].wasFruitful = fruit > visit.fruitAtLastTap;
}

bool Trip::IsStillPromising(const Visit& visit) const {
  return visit.isPromised && fruit == visit.fruitAtStart;
}

bool Trip::Tap(Visit& visit, Node* control, int mostTaps) {
  int32_t id = control->InstanceId();
  Taps& taps = visit.taps[id];
  if (taps.count >= mostTaps || !taps.wasFruitful) return false;
  if (Sight(*control).hidden) ScrollIntoView(*control);
  if (!finger.Tap(control)) return false;
  ++taps.count;
  lastDot = nullptr;
  visit.lastTapped = id;
  visit.lastTap = Time::Real();
  visit.fruitAtLastTap = fruit;
  pilot.Wait(kReadingTime);
  visit.busyUntil = Time::Real() + kLingering;
  return true;
}

bool Trip::TapUntried(Visit& visit, bool (*isMeant)(const Node&), std::set<std::string>& tried) {
  for (Node* control : FindControls(*visit.screen->node)) {
    if (!isMeant(*control)) continue;
    std::string path = PathOf(*control);
    if (tried.contains(path) || !Tap(visit, control, 1)) continue;
    tried.insert(path);
    isPromised = false;
    return true;
  }
  return false;
}

// A menu comes first, because it may close behind the player.
bool Trip::TryDoor(Visit& visit) {
  if (cause != Cause::Round || !Cues::IsMenu(visit.screen->Class().name) ||
      !TapUntried(visit, Cues::IsDoor, memory.doorsTried))
    return false;
  hasTriedDoor = true;
  return true;
}

// Each dot and gold button has its turn before any has another.
bool Trip::TakeOffer(Visit& visit) {
  for (int round : {1, 2, kMostTapsOnADot})
    if (FollowDot(visit, round) || Choose(visit, round) ||
        TakeInvitation(visit, std::min(round, kMostTapsOnAnOffer)))
      return true;
  return false;
}

// What lies on the open page comes before the other tabs.
bool Trip::FollowDot(Visit& visit, int mostTaps) {
  auto dots = memory.DotsWorthATry(*visit.screen->node);
  std::ranges::stable_partition(
      dots, [](const Cues::LitDot& lit) { return !Cues::IsOtherTab(*lit.control); });
  for (auto& lit : dots) {
    if (Cues::IsChosenTab(*lit.control) || !Tap(visit, lit.control, mostTaps)) continue;
    lastDot = lit.dot;
    followedDots.emplace(lit.path, visit.fruitAtLastTap);
    visit.isPromised = isPromised = true;
    return true;
  }
  return false;
}

bool Trip::Choose(Visit& visit, int mostTaps) {
  return std::ranges::any_of(Cues::FindChoices(*visit.screen),
                             [&](Node* choice) { return Tap(visit, choice, mostTaps); });
}

bool Trip::TakeInvitation(Visit& visit, int mostTaps) {
  for (Node* control : FindControls(*visit.screen->node)) {
    if (!Cues::IsInviting(*control) || !Tap(visit, control, mostTaps)) continue;
    isPromised = IsStillPromising(visit);
    visit.busyUntil += kLingering;
    return true;
  }
  return false;
}

// The player skips a fight when that is offered, and stays a moment for its result.
bool Trip::WatchFight(Visit& visit) {
  if (!Cues::IsFightIn(*visit.screen) || Time::Real() > visit.lastTap + kLongestFight) return false;
  finger.TapGoldButton(*visit.screen->node);
  visit.end = std::max(visit.end, Time::Real() + 2 * kAfterFight);
  visit.busyUntil = Time::Real() + kAfterFight;
  return true;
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

// Every tab is looked at once in a sitting, and every other button once in the player's life.
bool Trip::BeCurious(Visit& visit) {
  if (cause != Cause::Round) return false;
  return TapUntried(visit, Cues::IsOtherTab, memory.doorsTried) ||
         (Cues::IsPartOfPlay(*visit.screen) &&
          TapUntried(visit, Cues::IsDoor, memory.buttonsTried));
}

// What was promised may lie further down a list.
bool Trip::Scroll(Visit& visit) {
  if (!IsStillPromising(visit) || visit.scrolls >= kMostScrolls) return false;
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

// What was promised may lie behind any button, and a gold one may have waited for a choice.
bool Trip::Guess(Visit& visit) {
  if (!IsStillPromising(visit) || visit.guesses >= kMostGuesses ||
      Cues::IsMenu(visit.screen->Class().name))
    return false;
  auto controls = FindControls(*visit.screen->node);
  std::ranges::stable_partition(controls, [](Node* each) { return Cues::IsPlainButton(*each); });
  for (Node* control : controls) {
    if (!Cues::IsDoor(*control) || !Tap(visit, control, 1)) continue;
    ++visit.guesses;
    isPromised = false;
    if (!visit.screen) return true;
    for (Node* other : FindControls(*visit.screen->node))
      if (Cues::IsGoldButton(*other)) visit.taps.erase(other->InstanceId());
    return true;
  }
  return false;
}

// Tries the ways out in turn. Failing those, any button may be one, except in a fight.
bool Trip::Leave(Visit& visit) {
  constexpr int kMostTries = 3;
  constexpr double kSecondsToAsk = 2;
  // Whether the player really wants to leave.
  bool isFarewell = dynamic_cast<CommonAlertUIContext*>(visit.screen.Get()) &&
                    visit.opened - leftAt < kSecondsToAsk;
  if (isFarewell && finger.TapGoldButton(*visit.screen->node)) return true;
  auto tries = [&](Node* control) {
    return visit.taps[control->InstanceId()].count + (Cues::IsWayOut(*control) ? 0 : kMostTries);
  };
  auto controls = FindControls(*visit.screen->node);
  std::ranges::stable_sort(controls, {}, tries);
  for (Node* control : controls) {
    if (Cues::IsFightShown() && tries(control) >= kMostTries) break;
    Taps& taps = visit.taps[control->InstanceId()];
    if (!control->Get<Button>() || !finger.Tap(control)) continue;
    leftAt = Time::Real();
    lastDot = nullptr;
    isPromised = false;
    // A screen that can't be left offers nothing.
    return ++taps.count <= kMostTries;
  }
  return false;
}
