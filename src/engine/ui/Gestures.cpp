#include "engine/ui/Gestures.h"

#include "engine/base/Time.h"

namespace Gestures {
namespace {

using Finger = Pointer::Finger;

Vec2 Middle(Vec2 Finger::*place) {
  Vec2 sum;
  float count = 0;
  for (auto& each : Pointer::Fingers()) {
    if (each.onUI) continue;
    sum += each.*place;
    ++count;
  }
  return count > 0 ? sum / count : Vec2();
}

// The distances of the fingers from their middle.
float Spread(Vec2 Finger::*place) {
  Vec2 middle = Middle(place);
  float sum = 0;
  for (auto& each : Pointer::Fingers())
    if (!each.onUI) sum += (each.*place - middle).Length();
  return sum;
}

}  // namespace

Vec2 Center() { return Middle(&Finger::position); }
Vec2 LastCenter() { return Middle(&Finger::last); }

float Pinch() {
  float now = Spread(&Finger::position), before = Spread(&Finger::last);
  return now > 0 && before > 0 ? now / before : 1;
}

std::vector<Finger> Taps(bool alsoOnUI) {
  std::vector<Finger> taps;
  for (auto& each : Pointer::Fingers()) {
    bool still = (each.position - each.start).Length() < Pointer::kDragDistance;
    if (each.ended && still && Time::Real() - each.since < 0.2 && (alsoOnUI || !each.onUI))
      taps.push_back(each);
  }
  return taps;
}

}  // namespace Gestures
