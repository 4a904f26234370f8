#pragma once

#include <cstddef>

// Base of components that animate themselves. Each frame, after the tweens, all animators are
// stepped, then all skeletons, then all particles. A handler may switch any of them off.
class Animated {
 public:
  enum class Kind { Animator, Skeleton, Particles };

 protected:
  explicit Animated(Kind kind) : kind(kind) {}
  ~Animated() = default;
  Animated(const Animated&) = delete;

  void StartStepping();  // when the component becomes active
  void StopStepping();   // when it no longer is

  // `seconds` of game time, 0 while the game stands still.
  virtual void Advance(float seconds) = 0;

 private:
  friend struct AnimatedSteps;
  const Kind kind;
  size_t place = 0;  // in the list of its kind, from 1; 0 while at rest
};
