/*
 * Turns health into the fill of three layered images, at once or through staggered tweens. A new
 * maximum also sets the current value, without animation.
 */
#include "battle/HealthBarUI.h"

#include <algorithm>

#include "engine/anim/Tween.h"

COMPONENT_SOURCE(HealthBarUI)

void HealthBarUI::setMaxHealth(int64_t max, int64_t current) {
  maxHp = max;
  setCurrentHealth(current < 0 ? max : current, false);
}

void HealthBarUI::setCurrentHealth(int64_t current, bool anim) {
  // The value changes at once even when the bars lag, so quick blows add up correctly.
  currentHp = std::clamp<int64_t>(current, 0, std::max<int64_t>(0, maxHp));
  if (anim) return SetHealthPercent(Ratio(), animTime);
  // A tween still running would overwrite the fill set below.
  Stop();
  for (auto& bar : {hpBar, yellowBar, whiteBar})
    if (bar) bar->SetFillAmount(Ratio());
}

void HealthBarUI::SetHealthPercent(float ratio, float time) {
  auto drain = [=](const Ref<Image>& bar, float delay) {
    Tween::Fill(bar, ratio, time).Ease(Ease::Linear).Delay(delay);
  };
  drain(hpBar, 0);
  drain(yellowBar, 0.2f);
  drain(whiteBar, 0.3f);
}

void HealthBarUI::Stop() {
  for (auto& bar : {hpBar, yellowBar, whiteBar})
    if (bar) Tweens::StopAll(bar.Get());
}
