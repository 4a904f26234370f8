#include "engine/anim/Ease.h"

#include <cmath>

namespace {

// A ball that falls and bounces three times, seen backwards.
float Bounce(float t) {
  struct Arc {
    float end, top, height;
  };
  constexpr Arc arcs[] = {
      {1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {3, 2.625f, 0.984375f}};
  t = (1 - t) * 2.75f;
  const Arc* arc = arcs;
  while (t > arc->end) ++arc;
  return 1 - (t - arc->top) * (t - arc->top) - arc->height;
}

// The "In" form of each family, in the order of the enumeration.
constexpr float (*kFamilies[])(float) = {
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return 1 - std::cos(t * kPi / 2); },
    [](float t) { return (std::exp2(10 * t) - 1) / 1023; },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); },
    [](float t) { return -std::exp2(10 * t - 10) * std::sin((t - 1.075f) * kPi / 0.15f); },
    Bounce,
};

}  // namespace

float Eased(Ease ease, float time) {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  if (ease == Ease::Linear) return time;
  auto in = kFamilies[(int(ease) - 1) / 3];
  switch ((int(ease) - 1) % 3) {
    case 0: return in(time);
    case 1: return 1 - in(1 - time);
    default: return time < 0.5f ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
  }
}
