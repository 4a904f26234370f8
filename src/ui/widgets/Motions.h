#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"

// Runs a tween while its node is active.
class TweenComponent : public Component {
  COMPONENT_BASE(TweenComponent, Component, duration, ease)
 protected:
  void OnActivate() override { tween = StartTween().Ease(ease); }
  void OnDeactivate() override { tween.Stop(); }
  void Dispose() override { tween.Stop(); }
  virtual Tween StartTween() = 0;

  float duration = 1;
  Curve ease = Ease::Linear;
  Tween tween;
};

class ColorTween : public TweenComponent {
  COMPONENT(ColorTween, TweenComponent, target, startColor, endColor)
 protected:
  Tween StartTween() override;

 private:
  Ref<Graphic> target;
  Color startColor, endColor;
};

// Turns a node, by default for ever.
class LocalRotateTween : public TweenComponent {
  COMPONENT(LocalRotateTween, TweenComponent, target, endVal, loops, loopType)
 protected:
  Tween StartTween() override;

 private:
  Ref<Node> target;  // its own node when there is none
  float endVal = 360;
  int32_t loops = -1;
  Loop loopType = Loop::Incremental;
};

class ShakePositionTween : public TweenComponent {
  COMPONENT(ShakePositionTween, TweenComponent, target, strength, vibrato, randomness, snapping,
            fadeOut)
 public:
  // Ends the shake and puts the target back.
  void ResetPosition();

 protected:
  Tween StartTween() override;
  void OnDeactivate() override { ResetPosition(); }
  void Dispose() override { ResetPosition(); }

 private:
  Ref<Node> target;  // its own node when there is none
  Vec2 strength{1, 1};
  int32_t vibrato = 10;
  float randomness = 90;
  bool snapping = false;  // to whole units
  bool fadeOut = true;
  Vec3 originalPosition;
};

// Counts the number in its node's text up or down.
class NumberRoller : public Component {
  COMPONENT(NumberRoller, Component, rollDuration)
 public:
  void RollToNumber(int32_t number);

 private:
  float rollDuration = 1;
  Tween roll;
};

// Flies a new dragon in a curve to the button that it unlocks. It is hidden when it has arrived.
class BezierMove : public Component {
  COMPONENT(BezierMove, Component, times, pointCount, obj, startObj, controlObj, endObj)
 public:
  void DoAnim();

 private:
  void ShrinkAway();

  float times = 3;
  int32_t pointCount = 100;
  Ref<Figure> obj;
  Ref<Node> startObj, controlObj, endObj;
};
