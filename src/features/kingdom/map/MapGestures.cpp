#include "features/kingdom/map/MapGestures.h"

#include "engine/base/Acting.h"
#include "engine/base/Time.h"

COMPONENT_SOURCE(FingerGesture)
COMPONENT_SOURCE(DragTranslate)
COMPONENT_SOURCE(PinchScale)
COMPONENT_SOURCE(FingerTap)

namespace {

// A later touch may get the same id.
bool IsSameTouch(const Pointer::Finger& a, const Pointer::Finger& b) {
  return a.id == b.id && a.since == b.since;
}

}  // namespace

void FingerGesture::RemoveFinger(const Pointer::Finger& finger) {
  std::erase_if(added, [&](auto& each) { return IsSameTouch(each, finger); });
}

Gestures::Fingers FingerGesture::UsedFingers() {
  Gestures::Fingers stillDown;
  for (auto& finger : Pointer::Fingers()) {
    auto isThis = [&](auto& each) { return IsSameTouch(each, finger); };
    if (std::any_of(added.begin(), added.end(), isThis)) stillDown.push_back(finger);
  }
  added = std::move(stillDown);
  return added.empty() ? Gestures::BesideUI() : added;
}

void DragTranslate::OnLateFrame() {
  if (!TargetCamera) return;
  auto fingers = UsedFingers();
  Vec2 delta = TargetCamera->ScreenToWorld(Gestures::Center(fingers)) -
               TargetCamera->ScreenToWorld(Gestures::LastCenter(fingers));
  remainingDelta -= delta * Sensitivity;
  float share = Damping < 0 ? 1 : std::clamp(1 - std::exp(-Damping * Time::Delta()), 0.f, 1.f);
  Vec2 step = remainingDelta * share;
  if (step != Vec2()) TargetCamera->node->SetPosition(TargetCamera->node->Position() + Vec3(step));
  bool glides = Damping > 0 && fingers.empty();
  remainingDelta -= step * (glides ? 1 - std::clamp(Inertia, 0.f, 1.f) : 1);
  if (DragCallback) DragCallback();
}

void PinchScale::OnFrame() {
  if (float ratio = Gestures::Pinch(UsedFingers()); ratio != 1 && TargetCamera) {
    ratio = std::pow(ratio, Sensitivity);
    if (!PinchCondition || PinchCondition(ratio))
      TargetCamera->SetSize(TargetCamera->Size() / ratio);
  }
  if (PinchCallback) PinchCallback();
}

void FingerTap::OnFrame() {
  auto fingers = Gestures::BesideUI();
  if (fingers.size() > 1 && std::ranges::any_of(fingers, &Pointer::Finger::moved))
    lastPinchTime = Time::Real();
  for (auto& finger : Gestures::Taps(!IgnoreStartedOverGui)) {
    // The finger that rests during a quick pinch isn't a tap.
    if (finger.since < lastPinchTime) continue;
    if (IgnoreIsOverGui && Display::Touched(finger.position)) continue;
    Acting acting(Acting::TapOn(this));
    OnFinger(finger);
    OnScreen(finger.position);
  }
}
