#include "engine/ui/StrayTaps.h"

#include <algorithm>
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

// A finger that taps on and on at one place.
struct Burst {
  Vec2 place;         // of its last tap
  Ref<Node> pressed;  // then
  std::string words;  // on that control; with others it does something else
  SecondsInSight sinceTouch;
  Ref<Node> before = {};  // the control that it had pressed before that one
  Ref<Node> other = {};   // the control that it has hit since, in vain
  SecondsInSight sinceOther = {};
  bool isIdle = false;  // has pressed nothing yet

  bool HasPressed(const Node& control) const {
    return pressed == &control && words == WordsOn(control);
  }
};
std::vector<Burst> bursts;
double lastTouch = 0;  // when it began, anywhere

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
    (each.sinceTouch.*call)();
    (each.sinceOther.*call)();
  }
  for (auto& each : unreadNews) (each.age.*call)();
  (pointedOut.age.*call)();
}

// The touches that have come during the last frame follow this step.
const bool watching = [] {
  Scene::OnStep(Scene::Step::Poll, [] { ForEachAge(&SecondsInSight::BeginFrame); });
  return true;
}();

// Returns the burst that a touch at this place would continue.
Burst* FindBurst(Vec2 place) {
  // A tap each 0.6 seconds is a calm one. Of two thumbs that tap in turn, each rests longer.
  constexpr double kRest = 0.55, kLeastLook = 0.3, kRestOfOneThumb = 1;
  constexpr float kTremble = 100;  // six millimetres on a phone
  bool rests =
      Time::Real() - lastTouch >= kRest &&
      std::ranges::all_of(bursts, [](const Burst& each) { return each.sinceTouch >= kLeastLook; });
  std::erase_if(bursts,
                [&](const Burst& each) { return rests || each.sinceTouch >= kRestOfOneThumb; });
  auto distance = [&](const Burst& each) { return (place - each.place).Length(); };
  auto nearest = std::ranges::min_element(bursts, {}, distance);
  return nearest != bursts.end() && distance(*nearest) < kTremble ? &*nearest : nullptr;
}

bool IsHeldOff(const Node& hit) {
  std::erase_if(unreadNews, [](const News& each) { return each.IsRead(); });
  return std::ranges::any_of(
      unreadNews, [&](const News& each) { return each.node && hit.IsUnder(each.node.Get()); });
}

bool WaitsForCalm(const Node& control) {
  if (pointedOut.node && pointedOut.node->IsUnder(&control) && pointedOut.IsRead()) return false;
  bool waits = control.GetInParents<NeedsCalm>();
  control.EachInChildren<NeedsCalm>([&](NeedsCalm* each) { waits |= each->Active(); });
  return waits;
}

}  // namespace

bool StrayTaps::IsStray(Vec2 place, const Node* hit, const Node* control) {
  if (hit && IsHeldOff(*hit)) return true;
  const Burst* burst = FindBurst(place);
  if (!burst || !control || burst->HasPressed(*control)) return false;
  if (WaitsForCalm(*control)) return true;
  // Nothing has come below the finger: it has moved on to a neighbour that was there before.
  bool isBeside = burst->pressed && !(burst->pressed == control) &&
                  burst->pressed == Pointer::ControlAt(burst->place);
  if (isBeside || burst->isIdle) return false;
  // Whoever always taps three times must not undo with the third what the first has done. A quick
  // button is struck in turn with what opens above it.
  constexpr double kPause = 1.15, kPauseBeforeReturn = 3, kPauseOfQuickButtons = 0.3;
  double pause = burst->before == control ? kPauseBeforeReturn : kPause;
  if (control->Get<QuickButton>()) pause = kPauseOfQuickButtons;
  return (burst->other == control ? burst->sinceOther : burst->sinceTouch) < pause;
}

void StrayTaps::AddTouch(Vec2 place, Node* control) {
  Burst* burst = FindBurst(place);
  lastTouch = Time::Real();
  if (!burst) return void(bursts.push_back({.place = place, .isIdle = true}));
  if (control && !(burst->other == control) && !burst->HasPressed(*control)) {
    burst->other = control;
    burst->sinceOther = burst->sinceTouch;
  }
  burst->sinceTouch = {};
}

void StrayTaps::AddTap(Vec2 place, Node* control) {
  Burst tapped{place, control, WordsOn(*control), {}};
  if (Burst* burst = FindBurst(place)) {
    tapped.before = burst->pressed == control ? burst->before : burst->pressed;
    *burst = std::move(tapped);
  } else {
    bursts.push_back(std::move(tapped));
  }
}

void StrayTaps::HoldOff(Node* news, double readingTime) {
  unreadNews.push_back({news, readingTime});
  // What a burst has pressed there means something else now.
  for (auto& each : bursts) {
    if (each.pressed && each.pressed->IsUnder(news)) each.pressed = nullptr;
    if (each.other && each.other->IsUnder(news)) each.other = nullptr;
    each.before = nullptr;
  }
}

void StrayTaps::AskFor(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control};
}

void StrayTaps::NotePicture() { ForEachAge(&SecondsInSight::NotePicture); }

void StrayTaps::Reset() {
  bursts.clear();
  lastTouch = 0;
  unreadNews.clear();
  pointedOut = {};
}
