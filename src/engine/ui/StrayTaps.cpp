#include "engine/ui/StrayTaps.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Pointer.h"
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

struct PastTouch {
  Ref<Node> control;
  Vec2 place;
  SecondsInSight age = {};
};
std::optional<PastTouch> lastTap;

// The touches of the last half second. Those at one place are a burst, which belongs to the control
// that the first of them has pressed.
std::vector<PastTouch> burstTouches;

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
  if (lastTap) (lastTap->age.*call)();
  for (auto& each : burstTouches) (each.age.*call)();
  for (auto& each : unreadNews) (each.age.*call)();
  (pointedOut.age.*call)();
}

// The touches that have come during the last frame follow this step.
const bool watching = [] {
  Scene::OnStep(Scene::Step::Poll, [] { ForEachAge(&SecondsInSight::BeginFrame); });
  return true;
}();

// Returns a touch of the burst that one at this place would continue.
const PastTouch* FindBurst(Vec2 place) {
  constexpr double kCalmSeconds = 0.5;
  constexpr float kBurstWidth = 100;
  std::erase_if(burstTouches, [](const PastTouch& each) { return each.age >= kCalmSeconds; });
  auto found = std::ranges::find_if(burstTouches, [&](const PastTouch& each) {
    return (place - each.place).Length() < kBurstWidth;
  });
  return found == burstTouches.end() ? nullptr : &*found;
}

bool IsHeldOff(const Node& hit) {
  std::erase_if(unreadNews, [](const News& each) { return each.IsRead(); });
  return std::ranges::any_of(
      unreadNews, [&](const News& each) { return each.node && hit.IsUnder(each.node.Get()); });
}

// The third tap of a finger that always taps three times must not undo what the first has done.
bool IsRepeated(Vec2 place, const Node& control) {
  // A quick button is struck in turn with what opens above it, so it waits less.
  constexpr double kPause = 0.5, kPauseOfQuickButtons = 0.3;
  double pause = control.Get<QuickButton>() ? kPauseOfQuickButtons : kPause;
  return lastTap && lastTap->age < pause &&
         (place - lastTap->place).Length() < Pointer::kDragDistance &&
         !(lastTap->control == &control);
}

bool WaitsForCalm(const Node& control) {
  bool waits = control.GetInParents<NeedsCalm>();
  control.EachInChildren<NeedsCalm>([&](NeedsCalm* each) { waits |= each->Active(); });
  return waits;
}

bool IsAskedFor(const Node& control) {
  return pointedOut.node && pointedOut.node->IsUnder(&control) && pointedOut.IsRead();
}

}  // namespace

bool StrayTaps::IsStray(Vec2 place, const Node* hit, const Node* control) {
  if (hit && IsHeldOff(*hit)) return true;
  if (!control) return false;
  if (IsRepeated(place, *control)) return true;
  const PastTouch* burst = FindBurst(place);
  return burst && !(burst->control == control) && WaitsForCalm(*control) && !IsAskedFor(*control);
}

void StrayTaps::AddTouch(Vec2 place, Node* control) {
  const PastTouch* burst = FindBurst(place);
  burstTouches.push_back({burst ? burst->control : control, place});
}

void StrayTaps::AddTap(Vec2 place, Node* control) { lastTap = {control, place}; }

void StrayTaps::HoldOff(Node* news, double readingTime) {
  unreadNews.push_back({news, readingTime});
}

void StrayTaps::AskFor(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control};
}

void StrayTaps::NotePicture() { ForEachAge(&SecondsInSight::NotePicture); }

void StrayTaps::Reset() {
  lastTap = {};
  burstTouches.clear();
  unreadNews.clear();
  pointedOut = {};
}
