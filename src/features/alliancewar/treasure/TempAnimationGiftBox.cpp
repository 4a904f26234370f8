/*
 * Repeats a pop and a shake while the component is active. DoAnim starts a new round every
 * timeAnim seconds, and DoAnimation lines up its tweens in one sequence, which deactivation stops.
 */
#include "features/alliancewar/treasure/TempAnimationGiftBox.h"

#include "engine/scene/Node.h"

COMPONENT_SOURCE(TempAnimationGiftBox)

Routine TempAnimationGiftBox::DoAnim() {
  while (true) {
    DoAnimation();
    co_await Seconds(timeAnim);
  }
}

void TempAnimationGiftBox::DoAnimation() {
  constexpr float kPopScale = 1.2f, kPopSeconds = 0.2f;
  auto swing = [this](float degrees, float seconds) {
    sequence.Then(Tween::Rotation(node, degrees, seconds).Ease(Ease::InOutQuad));
  };
  // Ends a round that is still running, since two sequences would both set the node's scale and
  // rotation.
  sequence.Stop();
  sequence = Tween::Sequence(node);
  sequence.Then(Tween::Scale(node, kPopScale, kPopSeconds));
  for (int32_t i = 0; i < shakeCount; ++i) {
    // A shake goes to one side, across to the other and back to the middle, 0.05 + 0.1 + 0.05
    // seconds with the defaults. With the waits and both scalings a round lasts 0.82 seconds, well
    // within timeAnim.
    swing(shakeStrength, shakeDuration / 2);
    swing(-shakeStrength, shakeDuration);
    swing(0, shakeDuration / 2);
    sequence.Wait(0.01f);
  }
  sequence.Then(Tween::Scale(node, 1.f, kPopSeconds));
}
