#pragma once

#include <cstdint>
#include <utility>

#include "engine/base/Object.h"

// Why code runs.
struct Cause {
  Ref<Object> who;  // the component whose hook or routine runs, or that has begun it
  int64_t tap = 0;  // its number; 0 for what happens by itself, below 0 once its place is left
};

// Keeps the cause during its lifetime, so that a screen knows where it belongs without a word of
// the code that opens it. What a tap begins still follows from it later: a routine, and the reply
// to a request.
class Acting {
 public:
  explicit Acting(const Cause& cause) : outer(std::exchange(now, cause)) {}
  explicit Acting(const Ref<Object>& who) : Acting(Cause{who, now.tap}) {}
  ~Acting() { now = outer; }
  Acting(const Acting&) = delete;

  static const Cause& Now() { return now; }
  static Cause TapOn(const Ref<Object>& control) { return {control, NextNumber()}; }
  // Taps and the screens that open by themselves are numbered in their order.
  static int64_t NextNumber() { return ++lastNumber; }

 private:
  static inline Cause now;
  static inline int64_t lastNumber = 0;
  const Cause outer;
};
