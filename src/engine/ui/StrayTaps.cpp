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
#include "engine/ui/Control.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace {

constexpr double kLook = 0.32;        // seconds to see what one expects
constexpr double kUnderstand = 0.48;  // and anything else
constexpr double kRest = 0.77;        // without a touch at one place, after which the next is aimed
constexpr double kTurn = 0.65;        // the same after a tap elsewhere
constexpr double kNever = -std::numeric_limits<double>::infinity();

// What has appeared, until the player can have noticed it.
struct News {
  Ref<Node> node;
  double readingTime;
  int pictures = 0;
  double shownAt = 0;

  double SecondsInSight(double time) const { return pictures > 1 ? time - shownAt : 0; }
};
std::vector<News> news;
double lastSurprise = kNever;  // when something has come by itself

// What a tap would do. A grey control does nothing, a switch always something else, and a button
// that has used up an item may take gems in its place.
struct Effect {
  Ref<Node> control;
  bool isAny = false;  // stays when the control has gone
  bool takesGems = false, switchesOff = false;

  explicit Effect(Node* tapped = nullptr) {
    auto* state = tapped ? tapped->Get<Selectable>() : nullptr;
    if (state && !state->Interactable()) return;
    control = tapped;
    isAny = tapped;
    takesGems = tapped && Price::TakesGems(*tapped);
    auto* box = tapped ? tapped->Get<Toggle>() : nullptr;
    switchesOff = box && box->IsOn();
  }
  bool operator==(const Effect& other) const = default;
};

// Where the player has just touched the screen, and may do so again without looking.
struct Spot {
  Vec2 place;
  double touched = kNever;  // when a touch there began, or ended if it was long
  double tapped = kNever;   // when one last counted
  Effect lastEffect{};      // of that
  bool wasBlind = false;    // and whether that was a blind touch
  Effect ignoredEffect{};   // of what has come there since, once it has ignored a touch
  double ignoredSince = kNever;
  bool wasMissed = false;  // by the last touch, which hit nothing beside it

  // Returns what lies there now. Keys have no place, and only know what they press.
  Effect Look(Node* touched) const {
    Effect there(place == StrayTaps::kKeyPlace ? touched : Pointer::ControlAt(place));
    return there.isAny ? there : Effect(touched);
  }
};
std::vector<Spot> spots;  // one for each thumb, or several for one that trembles
double lastTap = kNever;  // at any of them

enum class Way { Further, Back, FromResult, FromDefeat };
Way lastWay{};         // that the last tap has taken
std::string lastDeed;  // and what it did
int returns = 0;       // to what the player has left, since he last went further on purpose
constexpr int kMostReturns = 3;

double lastTouch = kNever;  // when it began, or ended if it was long
bool wasAimed = true;
std::map<std::string, double> deeds;  // what he has just done, and when

// Returns the spot at which the player taps on with a touch there, if he doesn't aim.
Spot* FindBusySpot(Vec2 place, double time) {
  Spot* last = nullptr;
  for (Spot& each : spots) {
    double rest = each.tapped < lastTap ? kTurn : kRest;
    bool isBusy = (place - each.place).Length() < StrayTaps::kTremble && time - each.touched < rest;
    if (isBusy && (!last || last->touched < each.touched)) last = &each;
  }
  return last;
}

std::string WithoutDigits(std::string text) {
  std::erase_if(text, [](char each) { return each >= '0' && each <= '9'; });
  return text;
}

// The same for all rows of a list, whose names may hold a number.
std::string PathOf(const Node* node) {
  return node ? PathOf(node->Parent()) + '/' + WithoutDigits(node->Name()) : "";
}

// Names what a tap does, also after its screen has been closed and opened again: by the control's
// path and its words, and whether it takes gems. The same button in another row is the same deed.
std::string DeedOf(const Node& control) {
  std::string words;
  control.EachInChildren<Text>([&](Text* each) {
    if (each->Active()) words += each->GetText();
  });
  return PathOf(&control) + '/' + WithoutDigits(words) + (Price::TakesGems(control) ? "/gems" : "");
}

bool NeedsAim(const Node& control) {
  bool needsCalm = control.GetInParents<NeedsCalm>();
  control.EachInChildren<NeedsCalm>([&](auto* each) { needsCalm |= each->Active(); });
  return needsCalm;
}

Way WayOf(const Node& control) {
  if (control.GetInParents<ShowsDefeat>()) return Way::FromDefeat;
  if (control.GetInParents<ShowsResult>()) return Way::FromResult;
  auto* button = control.Get<Pressable>();
  return button && button->LeadsBack() ? Way::Back : Way::Further;
}

// What lies below a finger that taps on.
enum class Below {
  Known,      // what he has just pressed, or has had time to see
  Asked,      // what his last tap has brought
  Uncovered,  // what his last tap has uncovered by going back
  Unasked,    // what else has come by itself
  NeedsRest,  // would undo his last tap, lead him back once more, or begin a lost fight again
};

Below LookBelow(const Spot& spot, const Effect& now, const Node& control) {
  if (now == spot.lastEffect) return Below::Known;
  if (spot.tapped <= lastSurprise)
    return DeedOf(control) == lastDeed ? Below::Known : Below::Unasked;
  if (spot.tapped < lastTap) return Below::Known;  // whoever comes back from elsewhere has looked
  Way way = WayOf(control);
  if (lastWay == Way::FromDefeat) return Below::NeedsRest;
  if (lastWay == Way::Further && way == Way::Back && control.Get<Pressable>()->IsScreenWide())
    return Below::NeedsRest;
  if (lastWay != Way::Back || way != Way::Further) return Below::Asked;
  return returns < kMostReturns ? Below::Uncovered : Below::NeedsRest;
}

// Returns whether the player can have seen what a finger hits that taps on at this spot.
bool IsSeen(const Spot& spot, double time, Node& control) {
  Effect now = spot.Look(&control);
  bool looks = time - lastTouch >= kLook;
  bool hasIgnored = spot.ignoredEffect == now;
  switch (LookBelow(spot, now, control)) {
    case Below::Known: return true;
    case Below::Asked: return time - spot.tapped >= kLook;
    case Below::Uncovered: return looks || time - spot.tapped >= kUnderstand;
    case Below::Unasked: return hasIgnored && (looks || time - spot.ignoredSince >= kUnderstand);
    case Below::NeedsRest: break;
  }
  return false;
}

bool IsHeldOff(const Node& hit, double time, const Node* control) {
  // Whoever does the same again, such as in the next row, expects what his last tap has changed.
  bool isExpected =
      control && lastTap > lastSurprise && DeedOf(*control) == lastDeed && !NeedsAim(*control);
  return std::ranges::any_of(news, [&](const News& each) {
    bool isRead = each.SecondsInSight(time) > (isExpected ? 0 : each.readingTime);
    return each.node && !isRead && hit.IsUnder(each.node.Get());
  });
}

}  // namespace

StrayTaps::Touch StrayTaps::Judge(Vec2 place, double time, const Node* hit, Node* control) {
  if (hit && IsHeldOff(*hit, time, control)) return Touch::Ignored;
  if (!Effect(control).isAny) return Touch::Meant;
  Spot* spot = FindBusySpot(place, time);
  bool wasJustDone = deeds.contains(DeedOf(*control));
  bool repeatsLastTap = spot && spot->tapped == lastTap && spot->lastEffect == Effect(control);
  bool isAnswer = control->Parent() && control->Parent()->GetInParents<NeedsCalm>();
  bool looks = time - lastTouch >= kLook;
  bool isAimed = !spot || spot->tapped == kNever;
  bool isCalm = looks && (isAimed || (wasJustDone && !isAnswer));
  if (NeedsAim(*control) && !repeatsLastTap && !isCalm) return Touch::Ignored;
  if (!spot) return Touch::Meant;
  if (!IsSeen(*spot, time, *control)) return Touch::Ignored;
  return isAnswer || (repeatsLastTap && !spot->wasBlind) ? Touch::Meant : Touch::Blind;
}

StrayTaps::Touch StrayTaps::Begin(Vec2 place, double time, const Node* hit, Node* control) {
  constexpr double kMemory = 10;
  std::erase_if(deeds, [=](auto& each) { return each.second < time - kMemory; });
  std::erase_if(spots, [=](auto& each) { return each.touched < time - kRest; });
  Touch touch = Judge(place, time, hit, control);
  Spot* spot = FindBusySpot(place, time);
  wasAimed = !spot;
  lastTouch = time;
  if (!spot && touch == Touch::Ignored) spot = &spots.emplace_back(Spot{.place = place});
  if (!spot) return touch;
  spot->touched = time;
  Effect now = spot->Look(control);
  spot->wasMissed = !control && now.isAny;
  if (touch != Touch::Ignored || now == spot->ignoredEffect) return touch;
  spot->ignoredEffect = now;
  spot->ignoredSince = time;
  return touch;
}

void StrayTaps::End(Vec2 place, double began, double ended, Node* control, Touch touch) {
  constexpr double kShortTouch = 0.1;  // to press for longer is no rest
  double touched = std::max(began, ended - kShortTouch);
  lastTouch = std::max(lastTouch, touched);
  Spot* spot = FindBusySpot(place, ended);
  bool isAimed = !spot;
  if (spot) spot->touched = touched;
  if (touch == Touch::Ignored || (spot && spot->wasMissed)) return;
  if (!spot) spot = &spots.emplace_back(Spot{.place = place, .touched = touched});
  spot->tapped = lastTap = began;
  if (!control) return;
  spot->place = place;
  spot->lastEffect = Effect(control);
  spot->wasBlind = touch == Touch::Blind;
  spot->ignoredEffect = Effect();
  Way way = WayOf(*control);
  std::string deed = DeedOf(*control);
  if (way == Way::Further && isAimed)
    returns = 0;
  else if (way == Way::Further && lastWay == Way::Back)
    returns += deeds.contains(deed) ? 1 : kMostReturns;  // a new way uses up all
  lastWay = way;
  lastDeed = deed;
  deeds[deed] = began;
}

bool StrayTaps::IsTooNew(const Node& part) {
  return std::ranges::any_of(spots, [&](const Spot& each) {
    Node* control = Pointer::ControlAt(each.place);
    if (control && !control->IsUnder(&part)) control = nullptr;
    return Judge(each.place, Time::Real(), &part, control) == Touch::Ignored;
  });
}

double StrayTaps::LastTouch() { return lastTouch; }
bool StrayTaps::WasAimed() { return wasAimed; }

bool StrayTaps::IsExpected(const Cause& cause) {
  constexpr double kLongAfter = 2;
  return cause.kind == Cause::Kind::Tap && Time::Real() - cause.time < kLongAfter;
}

void StrayTaps::HoldOff(Node* node, double readingTime) {
  if (readingTime > 0 && !IsExpected(Acting::Now())) lastSurprise = Time::Real();
  news.push_back({node, readingTime});
}

void StrayTaps::Renew(Node* node) {
  Pointer::Forget(*node);
  std::string path = PathOf(node) + '/';
  std::erase_if(deeds, [&](auto& each) { return each.first.starts_with(path); });
  for (Spot& each : spots)
    if (each.lastEffect.control && each.lastEffect.control->IsUnder(node))
      each.lastEffect = Effect();
}

void StrayTaps::Replace(Node* node) {
  Renew(node);
  const Cause& cause = Acting::Now();
  bool isExpected = IsExpected(cause);
  if (!isExpected) lastDeed = "";
  // What he has asked for elsewhere, such as by a tab, he expects there.
  auto* tapped = dynamic_cast<Component*>(cause.control.Get());
  bool isInside = tapped && tapped->node->IsUnder(node);
  HoldOff(node, isExpected && !isInside ? 0 : kReadingTime);
}

void StrayTaps::NotePicture() {
  std::erase_if(news, [](const News& each) {
    return !each.node || each.SecondsInSight(Time::Real()) > each.readingTime;
  });
  for (News& each : news)
    if (++each.pictures == 2) each.shownAt = Time::Real();
}

void StrayTaps::Reset() {
  news.clear();
  spots.clear();
  lastWay = {};
  lastDeed = "";
  returns = 0;
  lastTouch = lastTap = lastSurprise = kNever;
  deeds.clear();
}
