#pragma once

#include <cstring>
#include <functional>
#include <type_traits>

#include "engine/anim/Curve.h"
#include "engine/base/Object.h"

struct RunningTween;

ENUM(Loop, Restart, Yoyo, Incremental)

// Up to four numbers that change together.
struct TweenValue {
  float part[4] = {};

  TweenValue() = default;
  template <class T>
  requires std::is_same_v<T, float> || std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> ||
      std::is_same_v<T, Color>
      TweenValue(const T& value) {
    std::memcpy(part, &value, sizeof value);
  }
  template <class T>
  T As() const {
    T value;
    std::memcpy(static_cast<void*>(&value), part, sizeof value);
    return value;
  }
};

// A change over game time. It starts by itself; the handle may be kept to steer it, or dropped.
//
//   Tween::To(bar, [=] { return bar->Fill(); }, [=](float fill) { bar->SetFill(fill); }, 1, 0.2f)
//       .Delay(0.1f).Ease(Ease::OutBack).Loops(2, Loop::Yoyo).OnComplete([=] { Close(); });
//
// It ends without a word when its target is destroyed. Of several that move the same thing the
// last one started wins. Every call is harmless once a tween has ended.
class Tween {
 public:
  Tween() = default;

  // From what `get` reads when the tween begins, after its delay, to `end`.
  template <class Get, class Set>
  static Tween To(Object* target, Get get, Set set,
                  std::type_identity_t<std::decay_t<std::invoke_result_t<Get>>> end,
                  float seconds) {
    using T = std::decay_t<std::invoke_result_t<Get>>;
    return Start(
        target, [get](TweenValue&) { return TweenValue(get()); },
        [set](const TweenValue& value) { set(value.As<T>()); }, end, seconds);
  }
  // Plays others: Sequence(node).Then(a).With(b).Wait(0.1f).Then(c). Repeated, it starts over.
  static Tween Sequence(Object* target);
  Tween Then(Tween part);  // after all before it
  Tween With(Tween part);  // together with the one before it
  Tween Wait(float seconds);

  Tween Delay(float seconds);
  Tween Ease(const Curve& ease);
  Tween Loops(int count, Loop loop = Loop::Restart);  // -1: endless
  Tween OnStart(std::function<void()> call);          // after the delay
  Tween OnStep(std::function<void()> call);           // each time the value has moved
  Tween OnComplete(std::function<void()> call);

  bool Running() const { return Find(); }
  void Stop();     // where it stands, without OnComplete
  void Finish();   // at its end, with OnComplete
  void Restart();  // from where it began, with its delay

 private:
  explicit Tween(RunningTween& started);

  // Gives the start value, and may still change the end.
  using Read = std::function<TweenValue(TweenValue& end)>;
  using Write = std::function<void(const TweenValue&)>;

  static Tween Start(Object* target, Read read, Write write, TweenValue end, float seconds);
  RunningTween* Find() const;
  Tween Add(Tween part, float start);

  RunningTween* tween = nullptr;
  uint32_t generation = 0;
};

struct Tweens {
  // Called once a frame.
  static void Update(float seconds);
  // Stops whatever moves `target`, where it stands.
  static void StopAll(const Object* target);
};
