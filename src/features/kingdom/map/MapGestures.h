#pragma once

#include <functional>

#include "engine/base/Signal.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Gestures.h"

// A gesture of the fingers that went down beside the UI, or of added ones while any of those is
// down.
class FingerGesture : public Component {
  COMPONENT(FingerGesture, Component)
 public:
  void AddFinger(const Pointer::Finger& finger) { added.push_back(finger); }
  void RemoveFinger(const Pointer::Finger& finger);
  void RemoveAllFingers() { added.clear(); }

 protected:
  Gestures::Fingers UsedFingers();

 private:
  Gestures::Fingers added;
};

// Pans a camera so that the world follows the fingers.
class DragTranslate : public FingerGesture {
  COMPONENT(DragTranslate, FingerGesture, Sensitivity, Damping, Inertia)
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
class PinchScale : public FingerGesture {
  COMPONENT(PinchScale, FingerGesture, Sensitivity)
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
