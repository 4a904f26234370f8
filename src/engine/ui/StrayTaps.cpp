#include "engine/ui/StrayTaps.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/QuickButton.h"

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

// A finger that taps on and on at one place.
struct Burst {
  Ref<Node> control;                         // that it has pressed last
  Vec2 place;                                // where it has begun
  SecondsInSight sinceTouch, sinceOwnTouch;  // the latter has hit no other control
};
std::vector<Burst> bursts;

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
    (each.sinceOwnTouch.*call)();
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
  // From lifting the finger to the next touch, so a tap each 0.6 seconds is a calm one.
  constexpr double kLongestGap = 0.45;
  constexpr float kWidth = 50;
  std::erase_if(bursts, [](const Burst& each) { return each.sinceTouch >= kLongestGap; });
  auto found = std::ranges::find_if(
      bursts, [&](const Burst& each) { return (place - each.place).Length() < kWidth; });
  return found == bursts.end() ? nullptr : &*found;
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
  if (!burst || !control || burst->control == control) return false;
  if (WaitsForCalm(*control)) return true;
  // A quick button is struck in turn with what opens above it.
  constexpr double kPause = 1, kPauseOfQuickButtons = 0.3;
  return burst->sinceOwnTouch < (control->Get<QuickButton>() ? kPauseOfQuickButtons : kPause);
}

void StrayTaps::AddTouch(Vec2 place, const Node* control) {
  Burst* burst = FindBurst(place);
  if (!burst) return;
  burst->sinceTouch = {};
  if (!control || burst->control == control) burst->sinceOwnTouch = {};
}

void StrayTaps::AddTap(Vec2 place, Node* control) {
  if (Burst* burst = FindBurst(place))
    *burst = {control, burst->place};
  else
    bursts.push_back({control, place});
}

void StrayTaps::HoldOff(Node* news, double readingTime) {
  unreadNews.push_back({news, readingTime});
  // What a burst has pressed there means something else now.
  for (auto& each : bursts)
    if (each.control && each.control->IsUnder(news)) each.control = nullptr;
}

void StrayTaps::AskFor(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control};
}

void StrayTaps::NotePicture() { ForEachAge(&SecondsInSight::NotePicture); }

void StrayTaps::Reset() {
  bursts.clear();
  unreadNews.clear();
  pointedOut = {};
}
