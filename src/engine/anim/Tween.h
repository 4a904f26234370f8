#pragma once

#include <cmath>
#include <functional>
#include <type_traits>

#include "engine/anim/Curve.h"
#include "engine/base/Object.h"

class CanvasGroup;
class Graphic;
class Image;
class Node;
struct RunningTween;

ENUM(Loop, Restart, Yoyo, Incremental)

// Up to four numbers that change together. They are doubles, so that large counts end exactly.
struct TweenValue {
  double part[4];

  TweenValue(double a = 0, double b = 0, double c = 0, double d = 0) : part{a, b, c, d} {}
  TweenValue(Vec2 v) : part{v.x, v.y} {}
  TweenValue(Vec3 v) : part{v.x, v.y, v.z} {}
  TweenValue(Color c) : part{c.r, c.g, c.b, c.a} {}
  TweenValue operator+(const TweenValue& o) const {
    return {part[0] + o.part[0], part[1] + o.part[1], part[2] + o.part[2], part[3] + o.part[3]};
  }
  TweenValue operator*(double k) const {
    return {part[0] * k, part[1] * k, part[2] * k, part[3] * k};
  }
  TweenValue operator-(const TweenValue& o) const { return *this + o * -1; }
  template <class T>
  T As() const {
    if constexpr (std::is_integral_v<T>)
      return T(std::llround(part[0]));
    else if constexpr (std::is_floating_point_v<T>)
      return T(part[0]);
    else if constexpr (std::is_same_v<T, Vec2>)
      return {float(part[0]), float(part[1])};
    else if constexpr (std::is_same_v<T, Vec3>)
      return {float(part[0]), float(part[1]), float(part[2])};
    else
      return Color{float(part[0]), float(part[1]), float(part[2]), float(part[3])};
  }
};

// A change over game time. It starts by itself; the handle may be kept to steer it, or dropped.
//
//   Tween::Scale(box, 1.2f, 0.2f).Ease(Ease::OutBack).Loops(2, Loop::Yoyo).OnComplete(open);
//
// It ends without callbacks when its target is destroyed. Of several that move the same thing the
// last one started wins. Every call is harmless once a tween has ended, or without a target.
class Tween {
 public:
  Tween() = default;

  // Each reads its start value when it begins, after its delay.
  static Tween Position(Ref<Node> node, Vec3 end, float seconds);
  static Tween LocalPosition(Ref<Node> node, Vec3 end, float seconds);
  static Tween LocalX(Ref<Node> node, float end, float seconds);
  static Tween LocalY(Ref<Node> node, float end, float seconds);
  static Tween AnchoredPosition(Ref<Node> node, Vec2 end, float seconds);
  static Tween Scale(Ref<Node> node, Vec2 end, float seconds);
  static Tween Scale(Ref<Node> node, float end, float seconds);
  static Tween Rotation(Ref<Node> node, float end, float seconds);  // the short way round
  static Tween Spin(Ref<Node> node, float end, float seconds);      // past 360 degrees, if need be
  static Tween Color(Ref<Graphic> graphic, ::Color end, float seconds);
  static Tween Alpha(Ref<Graphic> graphic, float end, float seconds);
  static Tween Alpha(Ref<CanvasGroup> group, float end, float seconds);
  static Tween Fill(Ref<Image> image, float end, float seconds);
  // Through points of the world, straight or in a curve. The start is point 0.
  static Tween Path(Ref<Node> node, const std::vector<Vec3>& points, float seconds,
                    bool curved = false, std::function<void(int)> onPoint = nullptr);
  // About `vibrato` swings a second, each up to `randomness` degrees off the way back.
  static Tween Shake(Ref<Node> node, float seconds, Vec2 strength, int vibrato = 10,
                     float randomness = 90, bool fadeOut = true);

  // Tweens any number, vector or colour through a getter and a setter.
  template <class Get, class Set>
  static Tween To(Ref<Object> target, Get get, Set set,
                  std::type_identity_t<std::decay_t<std::invoke_result_t<Get>>> end,
                  float seconds) {
    using T = std::decay_t<std::invoke_result_t<Get>>;
    return Start(
        target, [get](TweenValue&) { return TweenValue(get()); },
        [set](const TweenValue& value) { set(value.As<T>()); }, end, seconds);
  }
  // Plays others: Sequence(node).Then(a).With(b).Wait(0.1f).Then(c). Repeated, it starts over;
  // with Loop::Yoyo every second turn runs backwards, without the callbacks of its parts.
  static Tween Sequence(Ref<Object> target);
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
  void Stop();    // where it stands, without OnComplete
  void Finish();  // at its end, with OnComplete

 private:
  explicit Tween(RunningTween& started);

  // Returns the start value, and may adjust the end value.
  using Read = std::function<TweenValue(TweenValue& end)>;
  using Write = std::function<void(const TweenValue&)>;

  static Tween Start(Ref<Object> target, Read read, Write write, TweenValue end, float seconds);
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
  static size_t Count();  // of those that run
};
