#include "engine/ui/StrayTaps.h"

#include <algorithm>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/QuickButton.h"

namespace {

struct PastTouch {
  Ref<Node> control;
  Vec2 place;
  double time = -1;
};
PastTouch lastTap;

// The touches of the last half second. Those at one place are a burst, which belongs to the control
// that the first of them has pressed.
std::vector<PastTouch> burstTouches;

constexpr double kUnreadSeconds = 0.5;

struct News {
  Ref<Node> node;
  double heldUntil;
};
std::vector<News> unreadNews;
News pointedOut;

// Returns a touch of the burst that one at this place would continue.
const PastTouch* FindBurst(Vec2 place) {
  constexpr double kCalmSeconds = 0.5;
  constexpr float kBurstWidth = 100;
  std::erase_if(burstTouches,
                [](const PastTouch& each) { return Time::Real() - each.time >= kCalmSeconds; });
  auto found = std::ranges::find_if(burstTouches, [&](const PastTouch& each) {
    return (place - each.place).Length() < kBurstWidth;
  });
  return found == burstTouches.end() ? nullptr : &*found;
}

bool IsHeldOff(const Node& hit) {
  std::erase_if(unreadNews, [](const News& each) { return Time::Real() >= each.heldUntil; });
  return std::ranges::any_of(
      unreadNews, [&](const News& each) { return each.node && hit.IsUnder(each.node.Get()); });
}

// The third tap of a finger that always taps three times must not undo what the first has done.
bool IsRepeated(Vec2 place, const Node& control) {
  // A quick button is struck in turn with what opens above it, so it waits less.
  constexpr double kPause = 0.5, kPauseOfQuickButtons = 0.3;
  double pause = control.Get<QuickButton>() ? kPauseOfQuickButtons : kPause;
  return Time::Real() - lastTap.time < pause &&
         (place - lastTap.place).Length() < Pointer::kDragDistance &&
         !(lastTap.control == &control);
}

bool WaitsForCalm(const Node& control) {
  bool waits = control.GetInParents<NeedsCalm>();
  control.EachInChildren<NeedsCalm>([&](NeedsCalm* each) { waits |= each->Active(); });
  return waits;
}

bool IsAskedFor(const Node& control) {
  return pointedOut.node && pointedOut.node->IsUnder(&control) &&
         Time::Real() >= pointedOut.heldUntil;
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
  burstTouches.push_back({burst ? burst->control : control, place, Time::Real()});
}

void StrayTaps::AddTap(Vec2 place, Node* control) { lastTap = {control, place, Time::Real()}; }

void StrayTaps::HoldOff(Node* news) { unreadNews.push_back({news, Time::Real() + kUnreadSeconds}); }

void StrayTaps::AskFor(Node* control) {
  if (!(pointedOut.node == control)) pointedOut = {control, Time::Real() + kUnreadSeconds};
}

void StrayTaps::Reset() {
  lastTap = {};
  burstTouches.clear();
  unreadNews.clear();
  pointedOut = {};
}
