#include "engine/anim/Ease.h"

#include <cmath>

namespace {

float Bounce(float left) {  // `left`: time up to the last touch of the ground
  constexpr float k = 7.5625f, unit = 1 / 2.75f;
  float t = 1 - left;
  if (t < unit) return 1 - k * t * t;
  float middle = t < 2 * unit ? 1.5f : t < 2.5f * unit ? 2.25f : 2.625f;
  float height = t < 2 * unit ? 0.75f : t < 2.5f * unit ? 0.9375f : 0.984375f;
  t -= middle * unit;
  return 1 - (k * t * t + height);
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
