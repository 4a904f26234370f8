#include "battle/bodies/HealthBar.h"

#include <algorithm>
#include <cstdlib>

#include "engine/anim/Tween.h"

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
  current = std::max<int64_t>(current, 0);
  float seconds = anim ? 0.3f * ShareOf(std::abs(currentHp - current)) : 0;
  currentHp = current;

  float ratio = ShareOf(currentHp);
  float x = emptyHpPosX + (maxHpPosX - emptyHpPosX) * ratio;
  float delay = 0;
  for (auto& mask : {frontMask, middleMask, backMask}) {
    Tween::LocalX(mask, x, seconds).Delay(delay);
    Tween::Scale(mask, Vec2{ratio * kFullMaskScale, 1}, seconds).Delay(delay);
    delay += 0.1f;
  }
}
