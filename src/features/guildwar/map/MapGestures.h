#pragma once

#include <functional>

#include "engine/base/Signal.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"

// Pans a camera so that the world follows the fingers. Fingers that went down on the UI don't
// count.
class DragTranslate : public Component {
  COMPONENT(DragTranslate, Component, Sensitivity, Damping, Inertia)
 public:
  float Sensitivity = 1;
  float Damping = -1;  // the speed of the smoothing; there is none below 0
  float Inertia = 0;   // the share of the movement that glides on after the fingers lift
  Ref<Camera> TargetCamera;
  std::function<void()> DragCallback;  // after each frame's step

 protected:
  void OnLateFrame() override;

 private:
  Vec2 remainingDelta;
};

// Zooms a camera with two fingers.
class PinchScale : public Component {
  COMPONENT(PinchScale, Component, Sensitivity)
 public:
  float Sensitivity = 1;  // an exponent of the ratio
  Ref<Camera> TargetCamera;
  std::function<bool(float ratio)> PinchCondition;  // may refuse a step; above 1 zooms in
  std::function<void()> PinchCallback;              // each frame

 protected:
  void OnFrame() override;
};

// Reports taps beside the UI.
class FingerTap : public Component {
  COMPONENT(FingerTap, Component, IgnoreStartedOverGui, IgnoreIsOverGui)
 public:
  bool IgnoreStartedOverGui = true, IgnoreIsOverGui = false;
  Signal<const Pointer::Finger&> OnFinger;
  Signal<Vec2> OnScreen;

 protected:
  void OnFrame() override;

 private:
  double lastPinchTime = -1;
};
