#include "engine/ui/Gestures.h"

#include <cmath>

#include "engine/base/Time.h"

namespace Gestures {
namespace {

using Finger = Pointer::Finger;

Vec2 Middle(const Fingers& fingers, Vec2 Finger::* place) {
  Vec2 sum;
  for (auto& each : fingers) sum += each.*place;
  return fingers.empty() ? Vec2() : sum / float(fingers.size());
}

// The distances of the fingers from their middle.
float Spread(const Fingers& fingers, Vec2 Finger::* place) {
  Vec2 middle = Middle(fingers, place);
  float sum = 0;
  for (auto& each : fingers) sum += (each.*place - middle).Length();
  return sum;
}

}  // namespace

Fingers BesideUI() {
  Fingers fingers = Pointer::Fingers();
  std::erase_if(fingers, [](const Finger& each) { return each.onUI || each.isPalm; });
  return fingers;
}

Vec2 Center(const Fingers& fingers) { return Middle(fingers, &Finger::position); }
Vec2 LastCenter(const Fingers& fingers) { return Middle(fingers, &Finger::last); }

float Pinch(const Fingers& fingers) {
  constexpr float kStepOfWheel = 1.15f;
  float now = Spread(fingers, &Finger::position), before = Spread(fingers, &Finger::last);
  return (now > 0 && before > 0 ? now / before : 1) * std::pow(kStepOfWheel, Pointer::Wheel());
}

Fingers Taps(bool alsoOnUI) {
  Fingers taps = Pointer::Fingers();
  std::erase_if(taps, [=](const Finger& each) {
    bool isTap = each.ended && !each.moved && Time::Real() - each.since < Pointer::kLongestTap;
    return !isTap || (each.onUI && !alsoOnUI);
  });
  return taps;
}

}  // namespace Gestures
