#pragma once

#include <cstdint>
#include <utility>

#include "engine/base/Object.h"
#include "engine/base/Time.h"

// Why code runs.
struct Cause {
  enum class Kind : uint8_t {
    Itself,  // nobody has asked for it: a timer, a push
    Tap,     // the player has, by a tap or a key
    Left,    // was Tap or Itself, but the player has gone on since
  };
  Ref<Object> who;  // the component whose hook or routine runs, or that has begun it
  Kind kind = Kind::Itself;
  int64_t number = 0;  // of the tap, or of that with which he has gone on
  // The tap itself.
  Ref<Object> control;
  double time = 0;
  int64_t frame = -1;
  bool isBlind = false;  // by a key, or by a finger that can't have read the price there

  // Whether the tap is just being handled. What is sent then holds its button, but not what a page
  // or a routine that it has begun sends later.
  bool IsTapNow() const { return frame == Time::Frame(); }
  // What another component does for the same reason.
  Cause For(const Ref<Object>& other) const {
    Cause cause = *this;
    cause.who = other;
    return cause;
  }
  // For what the tap leads to only later, such as after a video. What is sent then holds that
  // button, as if it were just being tapped.
  Cause HoldingButton(const Ref<Object>& button) const {
    Cause cause = For(button);
    cause.control = button;
    cause.frame = Time::Frame();
    return cause;
  }
  // Call this when the player goes on with the tap of that number.
  void Leave(int64_t next) {
    kind = Kind::Left;
    number = next;
  }
};

// Keeps the cause during its lifetime, so that a screen knows where it belongs without a word of
// the code that opens it. What a tap begins still follows from it later: a routine, and the reply
// to a request.
class Acting {
 public:
  explicit Acting(const Cause& cause) : outer(std::exchange(now, cause)) {}
  explicit Acting(const Ref<Object>& who) : Acting(now.For(who)) {}
  ~Acting() { now = outer; }
  Acting(const Acting&) = delete;

  static const Cause& Now() { return now; }
  static Cause TapOn(const Ref<Object>& control) {
    return {control,      Cause::Kind::Tap, NextNumber(), control,
            Time::Real(), Time::Frame(),    now.isBlind};
  }
  // Taps are numbered in their order, and with them the screens that close by themselves.
  static int64_t NextNumber() { return ++lastNumber; }

 private:
  static inline Cause now;
  static inline int64_t lastNumber = 0;
  const Cause outer;
};
