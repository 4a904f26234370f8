#include "engine/ui/StrayTaps.h"

#include <algorithm>
#include <limits>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Acting.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Deed.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/QuickButton.h"
#include "engine/ui/SecondsInSight.h"
#include "engine/ui/TapMarks.h"
#include "engine/ui/Toggle.h"

namespace {

constexpr double kForever = std::numeric_limits<double>::infinity();
constexpr double kSeen = 0.15;    // enough for what the player has asked for
constexpr double kGlimpse = 0.3;  // enough to notice what he waits for

// Returns whether the player no longer expects what comes of something.
bool IsLongAgo(double time) {
  constexpr double kLongAfter = 2;
  return Time::Real() - time > kLongAfter;
}

// What the player has done, by its name, as long as its screen is open and a little longer.
struct PastDeed {
  Ref<Node> control;
  Deed::Way way;
  double time;  // when he has done it last
};
std::map<std::string, PastDeed> pastDeeds;
double lastSurprise = 0;  // when something has come by itself

// A tap each 0.6 seconds is a calm one. But nobody taps evenly, so paying and going back ask for
// more. Who strikes monsters does so more slowly, too.
constexpr double kRest = 0.58, kLongRest = 0.75, kRestFromStriking = 0.9;

// Returns whether this answers the question about a found piece.
bool IsFind(const Deed& deed) {
  return deed.control && deed.control->GetInParents<AsksAboutFind>();
}

// Where the player has just tapped, and a finger that taps on will do so again.
struct Spot {
  Vec2 place;
  Deed below;                              // what a tap there does now
  Deed last;                               // what the player has done there
  double done = -kForever;                 // when, unless something has come by itself since
  bool isNew = false, isExpected = false;  // what is below it
  Ref<Node> opened;                        // with his last tap
  Ref<Node> renewed;                       // part of the screen that does something else since
  bool wasAimed = false, wasSent = false;  // his last tap, and by the game
  int returns = 0;                         // to what he has left there, before he must rest
  bool hasAnswered = false;                // with it, about a found piece
  bool hasLost = false;                    // the fight whose result he has left with it
  std::string rowButton;                   // that he has pressed, if other rows have come since
  SecondsInSight sinceChange, sinceTap;

  void Look(Node* control) {
    Deed now(control);
    if (now == below) return;
    below = std::move(now);
    isNew = true;
    isExpected = !IsLongAgo(done);
    sinceChange = {};
  }

  // Returns for how long a busy finger must have seen what it hits there or close by.
  double TimeToSee(const Deed& hit, double pause) const {
    constexpr double kDrawn = 0.03, kLook = 0.5, kGlance = 0.7, kSurprise = 1.15, kUndoing = 3;
    // Whoever taps again sooner can't have seen what his last tap has done.
    constexpr double kReaction = 0.32;
    bool looks = pause >= kReaction;
    double expected = looks ? kDrawn : kReaction, uncovered = looks ? kDrawn : kLook;
    if (hit == last) return hit.Has<Shuffles>() ? expected : 0;
    if (GoesThroughRows(*hit.control)) return 0;
    if (hit.Has<QuickButton>()) return kSeen;  // between the questions about its finds
    if (hit.control == last.control && hit.Has<Toggle>()) return expected;
    // Whoever strikes on hits the answers. Only his second tap there is meant for them, unless he
    // answers one question after another.
    if (IsFind(hit)) return hasAnswered ? kGlimpse : std::max(pause, kReaction);
    if (hit.way == Deed::FromResult) return isExpected || BeginsNextRound(hit) ? expected : kGlance;
    if (!isExpected) return kSurprise;
    if (last.way == Deed::FromResult && hit.Has<Shuffles>()) return kForever;
    if ((renewed && hit.control->IsUnder(renewed.Get())) || GoesOn(hit)) return expected;
    if (IsInPlaceOfLast(hit) || hit.control == last.control) return kUndoing;
    if (last.way == Deed::Further && hit.way == Deed::Beside) return kForever;
    if (last.way == Deed::Further && hit.way == Deed::Back)
      return !wasSent && (looks || wasAimed) ? expected : kUndoing;
    // The last tap has changed its own screen or opened this one.
    bool isAskedFor = (last.control && last.control->Active()) ||
                      (!hasLost && hit.control->IsUnder(opened.Get()));
    if (hit.way != Deed::Further || isAskedFor) return expected;
    // The last tap has uncovered it.
    if (last.way == Deed::Further) return kForever;
    return (looks && returns > 0) || !IsOpener(hit) ? uncovered : kForever;
  }

  // Returns whether he does the same with one row after another, and nothing that needs calm.
  bool GoesThroughRows(const Node& hit) const {
    auto* button = hit.GetInParents<Pressable>();
    return button && button->node->Name() == rowButton && !hit.GetInParents<NeedsCalm>() &&
           !button->node->GetInChildren<NeedsCalm>();
  }

  // Returns whether this is the next step of what he has paid for, or the next thing after a
  // result. What he has done before a defeat must wait, or he would lose the same fight again.
  bool GoesOn(const Deed& hit) const {
    if (last.way != Deed::FromResult)
      return (last.Has<Price>() || hit.Has<Price>()) && IsInPlaceOfLast(hit);
    return !hasLost || !pastDeeds.contains(hit.Name());
  }

  // Returns whether this has opened what the player has just left.
  static bool IsOpener(const Deed& hit) {
    auto own = pastDeeds.find(hit.Name());
    auto isLater = [&](const auto& each) {
      const PastDeed& other = each.second;
      return other.way == Deed::Further && other.control && other.control->Active() &&
             other.time > own->second.time;
    };
    return own != pastDeeds.end() && own->second.time > lastSurprise &&
           std::ranges::none_of(pastDeeds, isLater);
  }

  // Returns whether he goes on from a result as he has done before, such as to the next level.
  static bool BeginsNextRound(const Deed& hit) {
    auto* button = hit.control->Get<Pressable>();
    return button && !button->LeadsBack() && pastDeeds.contains(hit.Name()) &&
           !hit.control->GetInParents<ShowsDefeat>();
  }

  bool IsInPlaceOfLast(const Deed& hit) const {
    return last.control && !last.control->Active() &&
           last.control->Parent() == hit.control->Parent();
  }
};
std::vector<Spot> spots;
double lastTouch = 0;    // when it began, anywhere, or ended if it was long
bool wasAimed = true;    // whether the player looked where it went
bool beginsAnew = true;  // whether it went elsewhere than before, or followed a long rest
double lastRest = 0;     // when the first touch after one began
Deed touched;            // what lay below the last touch
Vec2 lastPlace;          // of the last tap that wasn't ignored

struct News {
  Ref<Node> node;
  double readingTime = StrayTaps::kReadingTime;
  bool isExpected = false;  // since it came of a tap
  SecondsInSight age = {};

  // Later than the first picture, as the touches of its own frame came before it.
  bool IsRead() const { return age > 0 && age >= readingTime; }
};
std::vector<News> unreadNews;
News pointedOut;

void ForEachAge(void (SecondsInSight::*call)()) {
  for (auto& each : spots) {
    (each.sinceChange.*call)();
    (each.sinceTap.*call)();
  }
  for (auto& each : unreadNews) (each.age.*call)();
  (pointedOut.age.*call)();
}

// The touches that have come during the last frame follow this step.
const bool watching = [] {
  Scene::OnStep(Scene::Step::Poll, [] { ForEachAge(&SecondsInSight::BeginFrame); });
  return true;
}();

// Returns for how long the player has paused, or zero if he can't have seen yet what came of it.
double Pause() {
  constexpr double kLeastLook = 0.2;
  auto isSeen = [](const Spot& each) { return each.sinceTap >= kLeastLook; };
  return std::ranges::all_of(spots, isSeen) ? Time::Real() - lastTouch : 0;
}

// Returns whether the player has done this before, or since his last rest if it takes gems.
bool IsKnown(const Deed& deed, bool takesGems) {
  auto before = pastDeeds.find(deed.Name());
  return before != pastDeeds.end() && (!takesGems || before->second.time >= lastRest);
}

// Returns whether the player has seen that the game points there.
bool IsPointedAt(const Node& control) {
  return pointedOut.node && pointedOut.node->IsUnder(&control) && pointedOut.IsRead();
}

bool NeedsRest(const Deed& deed) {
  auto* question = deed.control->GetInParents<NeedsCalm>();
  bool needsCalm = question;
  deed.control->EachInChildren<NeedsCalm>([&](auto* each) { needsCalm |= each->Active(); });
  return needsCalm && !IsKnown(deed, Price::TakesGems(question ? *question->node : *deed.control));
}

// Returns the spot to which a tap at this place belongs.
Spot* FindSpot(Vec2 place) {
  auto distance = [&](const Spot& each) { return (place - each.place).Length(); };
  auto nearest = std::ranges::min_element(spots, {}, distance);
  return nearest != spots.end() && distance(*nearest) < StrayTaps::kTremble ? &*nearest : nullptr;
}

// Returns whether the player aims at another place than before. Two thumbs that tap in turn don't:
// they are quicker than one finger that goes to and fro.
bool IsElsewhere(const Spot* spot) {
  constexpr double kOneFinger = 0.25;
  return !spot || (spot != FindSpot(lastPlace) && Time::Real() - lastTouch >= kOneFinger);
}

}  // namespace

bool StrayTaps::IsHeldOff(Vec2 place, const Node& hit) {
  std::erase_if(unreadNews, [](const News& each) { return each.IsRead(); });
  bool goesThroughRows =
      std::ranges::any_of(spots, [&](const Spot& each) { return each.GoesThroughRows(hit); });
  // Whoever taps on where he has just tapped expects what comes of it, or the next piece.
  Spot* spot = FindSpot(place);
  bool goesOn = spot && !IsElsewhere(spot);
  bool answersOn = goesOn && spot->hasAnswered && hit.GetInParents<AsksAboutFind>();
  return std::ranges::any_of(unreadNews, [&](const News& each) {
    bool isExpected = (each.age > 0 && each.isExpected && goesThroughRows) ||
                      (each.age >= kGlimpse && (answersOn || (goesOn && each.isExpected)));
    return each.node && hit.IsUnder(each.node.Get()) && !isExpected;
  });
}

bool StrayTaps::IsStray(Vec2 place, Node* control) {
  Spot* spot = FindSpot(place);
  Deed deed = control;
  if (!deed.control || IsElsewhere(spot) || IsPointedAt(*deed.control)) return false;
  if (Pause() < kLongRest && NeedsRest(deed)) return true;
  if (Pause() >= (IsFind(deed) ? kRestFromStriking : kLongRest)) return false;
  spot->Look(place == kKeyPlace ? control : Pointer::ControlAt(spot->place));
  double timeToSee = spot->isNew ? spot->TimeToSee(deed, Time::Real() - lastTouch) : 0;
  bool needsLongRest = IsFind(deed) || deed.way != Deed::Further || timeToSee == kForever;
  if (Pause() >= kRest && (!needsLongRest || place == kKeyPlace)) return false;
  return spot->sinceChange < timeToSee;
}

bool StrayTaps::IsTooNew(const Node& part) {
  auto isIgnored = [&](const Spot& each) {
    Node* control = Pointer::ControlAt(each.place);
    return control && control->IsUnder(&part) && IsStray(each.place, control);
  };
  return IsHeldOff(lastPlace, part) || std::ranges::any_of(spots, isIgnored);
}

bool StrayTaps::IsBlind(Vec2 place, Node* control) {
  Deed deed = control;
  return deed.control && Pause() < kLongRest && !IsElsewhere(FindSpot(place)) &&
         Price::TakesGems(*control) && !IsKnown(deed, true);
}

void StrayTaps::AddTouch(Vec2 place) {
  bool isElsewhere = IsElsewhere(FindSpot(place));
  wasAimed = isElsewhere || Pause() >= kRest;
  beginsAnew = isElsewhere || Pause() >= kLongRest;
  if (Pause() >= kLongRest) lastRest = Time::Real();
  lastTouch = Time::Real();
  touched = Pointer::ControlAt(place);
}

double StrayTaps::LastTouch() { return lastTouch; }
bool StrayTaps::WasAimed() { return wasAimed; }

void StrayTaps::AddTap(Vec2 place, Node* control, bool wasIgnored) {
  constexpr double kShortTouch = 0.1;  // to press for longer is no rest
  lastTouch = std::max(lastTouch, Time::Real() - kShortTouch);
  Spot* spot = FindSpot(place);
  if (!spot && wasIgnored) return;
  if (!spot) spot = &spots.emplace_back(Spot{.place = place, .below = touched});
  spot->sinceTap = {};
  if (wasIgnored) return;
  lastPlace = place;
  Deed deed = control;
  if (!deed.control) {
    // He waits for a grey control to wake up.
    if (Node* grey = Pointer::ControlAt(place)) spot->done = Time::Real(), spot->renewed = grey;
    return;
  }
  // Whoever has gone in on purpose may look in many times. Who taps on to leave soon stays outside.
  constexpr int kMany = 10, kFew = 2;
  int returns = deed.way == Deed::FromResult ? 0 : beginsAnew ? 1 : spot->returns;
  if (deed.way == Deed::Further)
    returns = beginsAnew ? kMany : Spot::IsOpener(deed) ? spot->returns - 1 : kFew;
  *spot = {.place = place,
           .below = deed,
           .last = deed,
           .done = Time::Real(),
           .wasAimed = wasAimed,
           .wasSent = IsPointedAt(*control),
           .returns = returns,
           .hasAnswered = IsFind(deed),
           .hasLost = deed.control->GetInParents<ShowsDefeat>() != nullptr};
  spot->isNew = deed.Has<Shuffles>();
  pastDeeds[deed.Name()] = {deed.control, deed.way, Time::Real()};
}

void StrayTaps::HoldOff(Node* node, double readingTime) {
  const Cause& cause = Acting::Now();
  bool isOwn = cause.kind == Cause::Kind::Tap && !IsLongAgo(cause.time);
  bool isExpected = isOwn || readingTime == 0;
  unreadNews.push_back({node, readingTime, isExpected});
  if (isExpected) {
    bool isAll = !node->Parent();  // uncovered by what has closed
    for (auto& each : spots) each.opened = isAll ? nullptr : node;
    return;
  }
  lastSurprise = Time::Real();
  for (auto& each : spots) each.done = -kForever;
}

void StrayTaps::Renew(Node* node) {
  Pointer::Forget(*node);
  auto isNew = [=](const Deed& each) { return each.control && each.control->IsUnder(node); };
  std::string name = Deed::NameOf(*node);  // with which those of all below it begin
  std::erase_if(pastDeeds, [&](auto& each) { return each.first.starts_with(name); });
  for (auto& each : spots) {
    if (isNew(each.below)) each.below = {};
    if (!isNew(each.last)) continue;
    each.last = {};
    each.renewed = node;
  }
}

void StrayTaps::Replace(Node* node) {
  Renew(node);
  HoldOff(node);
}

void StrayTaps::ReplaceRows(Node* list) {
  for (auto& each : spots)
    if (each.last.control && each.last.control->IsUnder(list))
      each.rowButton = each.last.control->Name();
  Renew(list);
  const Cause& cause = Acting::Now();
  auto* tapped = dynamic_cast<Component*>(cause.control.Get());
  bool isAsked = cause.kind == Cause::Kind::Tap && !IsLongAgo(cause.time) && tapped &&
                 !tapped->node->IsUnder(list);
  HoldOff(list, isAsked ? kSeen : kReadingTime);
}

void StrayTaps::PointAt(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control};
}

void StrayTaps::NotePicture() {
  constexpr double kSpotMemory = 1, kLongestMemory = 30;
  double forgotten = Time::Real() - kLongestMemory;
  std::erase_if(pastDeeds,
                [=](auto& each) { return !each.second.control && each.second.time < forgotten; });
  std::erase_if(
      spots, [](const Spot& each) { return each.sinceTap >= kSpotMemory && !IsFind(each.below); });
  for (auto& each : spots)
    if (each.place != kKeyPlace) each.Look(Pointer::ControlAt(each.place));
  ForEachAge(&SecondsInSight::NotePicture);
  if (pointedOut.node && !pointedOut.node->Active()) pointedOut.age = {};
}

void StrayTaps::Reset() {
  spots.clear();
  pastDeeds.clear();
  lastTouch = lastSurprise = 0;
  unreadNews.clear();
  pointedOut = {};
}
