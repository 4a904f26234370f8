/*
 * Turns finger movements into camera pans, zooms and tap signals for a map. Each component works
 * on its own, once per frame.
 */
#include "features/guildwar/map/MapGestures.h"

#include "engine/base/Time.h"
#include "engine/ui/Gestures.h"

namespace {

size_t CountFingersOnMap() {
  auto& fingers = Pointer::Fingers();
  return std::count_if(fingers.begin(), fingers.end(), [](auto& each) { return !each.onUI; });
}

}  // namespace

void DragTranslate::OnLateFrame() {
  if (!TargetCamera) return;
  Vec2 delta = TargetCamera->ScreenToWorld(Gestures::Center()) -
               TargetCamera->ScreenToWorld(Gestures::LastCenter());
  // Subtracted, since the camera must move against the fingers for the world to follow them.
  remainingDelta -= delta * Sensitivity;
  // The exponential makes smoothing independent of the frame rate: with a damping of 10, a frame
  // of 0.1 s covers about 63% of the rest.
  float share = Damping < 0 ? 1 : std::clamp(1 - std::exp(-Damping * Time::Delta()), 0.f, 1.f);
  Vec2 step = remainingDelta * share;
  if (step != Vec2()) TargetCamera->node->SetPosition(TargetCamera->node->Position() + Vec3(step));
  bool glides = Damping > 0 && CountFingersOnMap() == 0;
  // With 8 left, a step of 4 and an inertia of 0.5, gliding leaves 6 instead of 4, which carries
  // the movement further.
  remainingDelta -= step * (glides ? 1 - std::clamp(Inertia, 0.f, 1.f) : 1);
  if (DragCallback) DragCallback();
}

void PinchScale::OnFrame() {
  if (float ratio = Gestures::Pinch(); ratio != 1 && TargetCamera) {
    ratio = std::pow(ratio, Sensitivity);
    if (!PinchCondition || PinchCondition(ratio))
      TargetCamera->SetSize(TargetCamera->Size() / ratio);
  }
  if (PinchCallback) PinchCallback();
}

void FingerTap::OnFrame() {
  if (CountFingersOnMap() > 1) lastPinchTime = Time::Real();
  for (auto& finger : Gestures::Taps(!IgnoreStartedOverGui)) {
    // The finger that rests during a quick pinch isn't a tap.
    if (finger.since < lastPinchTime) continue;
    if (IgnoreIsOverGui && Display::Touched(finger.position)) continue;
    OnFinger(finger);
    OnScreen(finger.position);
  }
}
