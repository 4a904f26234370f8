#pragma once

#include <functional>
#include <string>

#include "engine/anim/Curve.h"
#include "engine/scene/Component.h"

// An ease that a view file holds for the tweens of its screen:
// <AnimationCurveData name="flyEase" curve="0,0 0.7,1.1 1,1"/>.
class AnimationCurveData : public Component {
  COMPONENT(AnimationCurveData, Component, curve)
 public:
  Curve curve = Ease::Linear;
  float Evaluate(float time) const { return curve.At(time); }
};

// The same with the seconds that it takes.
class AnimationCurveBind : public Component {
  COMPONENT(AnimationCurveBind, Component, Curve, Duration)
 public:
  ::Curve Curve = Ease::Linear;
  float Duration = 1;
};

// Calls back when the animator on its node enters and leaves `state`.
class AnimatorBehaviour : public Component {
  COMPONENT(AnimatorBehaviour, Component, state, EnableCallBack)
 public:
  bool EnableCallBack = false;
  std::function<void()> OnEnter, OnExit;

 protected:
  void OnBind() override;
  void Dispose() override { OnEnter = OnExit = nullptr; }

 private:
  std::string state;
};
