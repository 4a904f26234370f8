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
  std::erase_if(fingers, [](const Finger& each) { return each.onUI; });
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
  // Leaves time for a slow finger, and for a device that draws few frames.
  constexpr double kLongestTap = 1;
  Fingers taps;
  for (auto& each : Pointer::Fingers()) {
    bool still = (each.position - each.start).Length() < Pointer::kDragDistance;
    if (each.ended && still && Time::Real() - each.since < kLongestTap && (alsoOnUI || !each.onUI))
      taps.push_back(each);
  }
  return taps;
}

}  // namespace Gestures
