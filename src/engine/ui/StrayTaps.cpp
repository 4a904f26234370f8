#include "engine/ui/StrayTaps.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/QuickButton.h"
#include "engine/ui/TapMarks.h"
#include "engine/ui/Text.h"

namespace {

// How long the player has been able to see what came of something: since the first picture that the
// screen has shown after it. Until then his touches are about an older one.
class SecondsInSight {
 public:
  operator double() const { return shownAt ? Time::Real() - *shownAt : 0; }
  void NotePicture() { isDrawn = true; }
  // The clock says only in the next frame how long the picture has taken.
  void BeginFrame() {
    if (isDrawn && !shownAt) shownAt = Time::Real();
  }

 private:
  bool isDrawn = false;
  std::optional<double> shownAt;
};

// Returns what is written on a button, without numbers, which may change at each tap.
std::string WordsOn(const Node& control) {
  std::string words;
  if (!control.Get<Button>()) return words;  // the player writes into a field himself
  control.EachInChildren<Text>([&](Text* text) {
    if (!text->Active()) return;
    std::istringstream all(text->GetText());
    for (std::string word; all >> word;)
      if (std::ranges::none_of(word, [](char each) { return each >= '0' && each <= '9'; }))
        words += word + ' ';
  });
  return words;
}

// What a tap does. A control with other words on it does something else, and a grey one nothing.
struct Deed {
  Ref<Node> control;
  std::string words;
  bool leadsBack = false;

  Deed(Node* tapped = nullptr) {
    auto* state = tapped ? tapped->Get<Selectable>() : nullptr;
    if (!tapped || (state && !state->Interactable())) return;
    control = tapped;
    words = WordsOn(*tapped);
    leadsBack = state && state->ClosesScreen();
  }
  bool operator==(const Deed& other) const = default;
};

constexpr double kNever = -std::numeric_limits<double>::infinity();

// A finger that taps on and on at one place.
struct Burst {
  enum Origin { AlwaysThere, CameByItself, CameByOwnTap };

  Vec2 place;
  Deed below;  // what a tap there does
  Origin origin = AlwaysThere;
  SecondsInSight sinceChange;  // unless it was always there
  SecondsInSight sinceTap;
  Deed last;                // what it has done
  double pressed = kNever;  // when

  void Look(Node* control) {
    constexpr double kLongAfter = 2;
    Deed now(control);
    if (now == below) return;
    below = std::move(now);
    // Who goes back has seen before what comes to light, and may want to go further.
    bool goesFurther = last.leadsBack && below.leadsBack;
    bool isByOwnTap = Time::Real() - pressed < kLongAfter && !goesFurther;
    origin = isByOwnTap ? CameByOwnTap : CameByItself;
    sinceChange = {};
  }
};
std::vector<Burst> bursts;
double lastTouch = 0;  // when it began, anywhere
bool wasCalm = true;   // that one

struct News {
  Ref<Node> node;
  double readingTime = StrayTaps::kReadingTime;
  SecondsInSight age = {};

  // Later than the first picture, as the touches of its own frame came before it.
  bool IsRead() const { return age > 0 && age >= readingTime; }
};
std::vector<News> unreadNews;
News pointedOut;

void ForEachAge(void (SecondsInSight::*call)()) {
  for (auto& each : bursts) {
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

// Returns whether the player has paused, so that his next touch begins anew.
bool Rests() {
  // A tap each 0.6 seconds is a calm one. Of two thumbs that tap in turn, each rests longer.
  constexpr double kRest = 0.55, kLeastLook = 0.3;
  return Time::Real() - lastTouch >= kRest &&
         std::ranges::all_of(bursts, [](const Burst& each) { return each.sinceTap >= kLeastLook; });
}

// Returns the burst that a tap at this place would continue.
Burst* FindBurst(Vec2 place) {
  constexpr float kTremble = 100;  // six millimetres on a phone
  auto distance = [&](const Burst& each) { return (place - each.place).Length(); };
  auto nearest = std::ranges::min_element(bursts, {}, distance);
  bool continues = !Rests() && nearest != bursts.end() && distance(*nearest) < kTremble;
  return continues ? &*nearest : nullptr;
}

bool IsHeldOff(const Node& hit) {
  std::erase_if(unreadNews, [](const News& each) { return each.IsRead(); });
  return std::ranges::any_of(
      unreadNews, [&](const News& each) { return each.node && hit.IsUnder(each.node.Get()); });
}

bool WaitsForCalm(const Node& control, const Burst& burst) {
  if (pointedOut.node && pointedOut.node->IsUnder(&control) && pointedOut.IsRead()) return false;
  auto* backdrop = control.Get<Backdrop>();
  if (backdrop && backdrop->Active() && burst.origin == Burst::CameByOwnTap) return true;
  bool waits = control.GetInParents<NeedsCalm>();
  control.EachInChildren<NeedsCalm>([&](NeedsCalm* each) { waits |= each->Active(); });
  return waits;
}

}  // namespace

bool StrayTaps::IsStray(Vec2 place, const Node* hit, Node* control) {
  if (hit && IsHeldOff(*hit)) return true;
  Burst* burst = FindBurst(place);
  if (!burst || !control) return false;
  Deed deed = control;
  if (!deed.control || burst->last == deed) return false;
  burst->Look(place == kKeyPlace ? control : Pointer::ControlAt(burst->place));
  if (WaitsForCalm(*control, *burst)) return true;
  if (burst->origin == Burst::AlwaysThere) return false;
  // What his own tap has brought up is what the player wants to see. Whoever always taps three
  // times must not undo with the third what the first has done. A quick button is struck in turn
  // with what opens above it.
  constexpr double kPause = 1.15, kPauseAfterOwnTap = 3, kPauseOfQuickButtons = 0.3;
  double pause = burst->origin == Burst::CameByOwnTap ? kPauseAfterOwnTap : kPause;
  if (control->Get<QuickButton>()) pause = kPauseOfQuickButtons;
  return burst->sinceChange < pause;
}

void StrayTaps::AddTouch() {
  if (Rests()) bursts.clear();
  wasCalm = bursts.empty();
  lastTouch = Time::Real();
}

double StrayTaps::LastTouch() { return lastTouch; }
bool StrayTaps::WasCalm() { return wasCalm; }

void StrayTaps::AddTap(Vec2 place, Node* control) {
  Burst* burst = FindBurst(place);
  if (!burst) {
    Node* below = control || place == kKeyPlace ? control : Pointer::ControlAt(place);
    burst = &bursts.emplace_back(Burst{.place = place, .below = below});
  }
  burst->sinceTap = {};
  Deed deed = control;
  if (!deed.control) return;
  burst->place = place;
  burst->below = deed;
  burst->last = std::move(deed);
  burst->pressed = control->Get<QuickButton>() ? kNever : Time::Real();
  if (!control->GetInChildren<Shuffles>()) return;
  burst->last = {};
  burst->origin = Burst::CameByOwnTap;
  burst->sinceChange = {};
}

void StrayTaps::HoldOff(Node* news, double readingTime) {
  unreadNews.push_back({news, readingTime});
  Renew(news);
}

void StrayTaps::Renew(Node* news) {
  for (auto& each : bursts) {
    for (Deed* deed : {&each.below, &each.last}) {
      if (!deed->control || !deed->control->IsUnder(news)) continue;
      *deed = {};
      each.pressed = kNever;
    }
  }
}

void StrayTaps::AskFor(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control};
}

void StrayTaps::NotePicture() {
  constexpr double kRestOfOneThumb = 1;
  std::erase_if(bursts, [](const Burst& each) { return each.sinceTap >= kRestOfOneThumb; });
  for (auto& each : bursts)
    if (each.place != kKeyPlace) each.Look(Pointer::ControlAt(each.place));
  ForEachAge(&SecondsInSight::NotePicture);
}

void StrayTaps::Reset() {
  bursts.clear();
  lastTouch = 0;
  unreadNews.clear();
  pointedOut = {};
}
