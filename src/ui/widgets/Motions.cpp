#include "ui/widgets/Motions.h"

#include <charconv>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Delays.h"

COMPONENT_SOURCE(ColorTween)
COMPONENT_SOURCE(LocalRotateTween)
COMPONENT_SOURCE(ShakePositionTween)
COMPONENT_SOURCE(NumberRoller)
COMPONENT_SOURCE(BezierMove)

Tween ColorTween::StartTween() {
  if (target) target->SetColor(startColor);
  return Tween::Color(target, endColor, duration);
}

Tween LocalRotateTween::StartTween() {
  return Tween::Spin(target ? target : node, endVal, duration).Loops(loops, loopType);
}

Tween ShakePositionTween::StartTween() {
  if (!target) target = node;
  originalPosition = target->LocalPosition();
  auto snap = [shaken = target] {
    Vec3 at = shaken->LocalPosition();
    shaken->SetLocalPosition({std::round(at.x), std::round(at.y), at.z});
  };
  Tween shake = Tween::Shake(target, duration, strength, vibrato, randomness, fadeOut);
  if (snapping) shake.OnStep(snap);
  return shake.OnComplete(
      [shaken = target, place = originalPosition] { shaken->SetLocalPosition(place); });
}

void ShakePositionTween::ResetPosition() {
  if (!tween.Running()) return;
  tween.Stop();
  if (target) target->SetLocalPosition(originalPosition);
}

void NumberRoller::RollToNumber(int32_t number) {
  auto* text = node->Get<Text>();
  const std::string& shown = text->GetText();
  int32_t start = 0;
  auto read = std::from_chars(shown.data(), shown.data() + shown.size(), start);
  if (read.ec != std::errc() || read.ptr != shown.data() + shown.size()) return;
  roll.Stop();
  auto show = [=](float share) {
    text->SetText(int64_t(std::nearbyint(start + (double(number) - start) * share)));
  };
  roll = Tween::To(text, [] { return 0.f; }, show, 1, rollDuration).Ease(Ease::Linear);
}

void BezierMove::DoAnim() {
  constexpr int kGrown = 35, kShrinking = 70;
  const Vec3 from = obj->node->Position(), start = startObj->Position(),
             control = controlObj->Position(), end = endObj->Position();
  std::vector<Vec3> way;
  for (int i = 1; i <= pointCount; ++i) {
    float t = float(i) / float(pointCount), rest = 1 - t;
    way.push_back(from * (rest * rest * rest) + start * (3 * rest * rest * t) +
                  control * (3 * rest * t * t) + end * (t * t * t));
  }
  Ref<Node> flying = obj->node;
  auto pass = [figure = obj, flying](int point) {
    Log::Debug("{}", point);
    if (point == kGrown) {
      figure->State().SetMirrored(false);
      Tween::Scale(flying, 1.5f, 1);
    } else if (point == kShrinking) {
      Tween::Scale(flying, 1, 1);
    }
  };
  Tween::Path(flying, way, times, false, pass).Ease(Ease::InOutQuad).OnComplete([self = Ref(this)] {
    if (self) Utils::DelayInvoke(self.Get(), 0.5f, [self] { self->ShrinkAway(); });
  });
}

void BezierMove::ShrinkAway() {
  Ref<Node> flying = obj->node;
  Tween::Scale(flying, 0, 0.5f).OnComplete([flying] { flying->SetActive(false); });
  Events.Raise(GameEventDef::EVENT_DRAGON_BTN_UNLOCK);
}
