#pragma once

#include <algorithm>

// Lengths are clamped to this, and NaN becomes the minimum.
constexpr float kLongest = 1e5f;

inline float ClampLength(float length, float least) {
  return length > least ? std::min(length, kLongest) : least;
}
