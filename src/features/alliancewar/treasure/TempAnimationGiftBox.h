#pragma once

#include "engine/anim/Tween.h"
#include "engine/scene/Component.h"

// Pops and shakes its node every few seconds while it is shown, to draw the eye.
class TempAnimationGiftBox : public Component {
  COMPONENT(TempAnimationGiftBox, Component, shakeDuration, shakeStrength, shakeCount, timeAnim)
 protected:
  void OnActivate() override { Start(DoAnim()); }
  void OnDeactivate() override { sequence.Stop(); }

 private:
  Routine DoAnim();
  void DoAnimation();

  float shakeDuration = 0.1f;  // of one swing from side to side
  float shakeStrength = 30;    // degrees
  int32_t shakeCount = 2;
  int32_t timeAnim = 3;  // seconds from one pop to the next
  Tween sequence;
};
