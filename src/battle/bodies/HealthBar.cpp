#include "battle/bodies/HealthBar.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Tween.h"

COMPONENT_SOURCE(HealthBar)

namespace {

constexpr float kFullMaskScale = 8.7f;

}  // namespace

void HealthBar::setMaxHealth(int64_t max) {
  maxHp = currentHp = std::max<int64_t>(max, 0);
  for (auto& mask : {frontMask, middleMask, backMask}) {
    Tweens::StopAll(mask.Get());
    mask->SetLocalPosition({maxHpPosX, 0, 0});
    mask->SetLocalScale({kFullMaskScale, 1});
  }
}

void HealthBar::updateCurrentHealth(int64_t current, bool anim) {
  if (!node->ActiveSelf()) return;
  if (current > maxHp) return setMaxHealth(maxHp);
  currentHp = std::max<int64_t>(current, 0);

  float ratio = ShareOf(currentHp);
  float x = emptyHpPosX + (maxHpPosX - emptyHpPosX) * ratio;
  float delay = 0;
  for (auto& mask : {frontMask, middleMask, backMask}) {
    // An earlier, longer slide would end last and leave the layer at the old health.
    Tweens::StopAll(mask.Get());
    float seconds = anim ? 0.3f * std::abs(mask->LocalScale().x / kFullMaskScale - ratio) : 0;
    Tween::LocalX(mask, x, seconds).Delay(delay);
    Tween::Scale(mask, Vec2{ratio * kFullMaskScale, 1}, seconds).Delay(delay);
    delay += 0.1f;
  }
}
