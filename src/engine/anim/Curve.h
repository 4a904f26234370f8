#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Ease.h"

// A value over time: an ease, or a list of keys. Written as "OutBack" or "0,0 0.5,1 1,0". A key may
// name the ease that leads into it, "0.5,1,Linear", or the slopes on its two sides,
// "time,value,in,out", which are flat otherwise.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;
    int32_t ease = -1;  // -1: by the slopes
  };

  Curve(Ease ease = Ease::OutQuad) : ease(ease) {}
  explicit Curve(std::vector<Key> keys) : keys(std::move(keys)) {}

  // Holds still before the first key and after the last.
  float At(float time) const;
  // The value of the last key that has been reached, for what can only jump.
  float StepAt(float time) const;
  bool HasKeys() const { return !keys.empty(); }
  float Length() const { return keys.empty() ? 0 : keys.back().time; }

  friend bool Parse(std::string_view text, Curve& curve);
  friend std::string Print(const Curve& curve);

 private:
  Ease ease = Ease::Linear;
  List<Key> keys;  // in order of time; none: the ease
};

// A path through points, followed at constant speed.
class TweenRoute {
 public:
  // Makes room for `count` points, to be filled in through Point().
  void Reset(size_t count);
  Vec3& Point(size_t index) { return points[index]; }
  // Measures the path once its points are set: straight from point to point, or in a curve.
  void Lay(bool curved);

  // The position after this share of the length, from 0 to 1.
  Vec3 At(float share) const;
  // The index of the last point that has been passed at this share.
  int PointAt(float share) const;

 private:
  struct Sample {
    Vec3 position;
    float distance;
  };
  size_t SampleAfter(float distance) const;

  std::vector<Vec3> points;
  std::vector<Sample> samples;
  size_t perSegment = 1;
};
