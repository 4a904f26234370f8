#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"

// A bar for health and the like. Under the value lie two layers that follow it later.
class HealthBarUI : public Component {
  COMPONENT(HealthBarUI, Component, whiteBar, yellowBar, hpBar, animTime)
 public:
  void setMaxHealth(int64_t max, int64_t current = -1);  // negative: full
  void setCurrentHealth(int64_t current, bool anim);
  void damage(int64_t amount) { setCurrentHealth(currentHp - amount, true); }
  void recovery(int64_t amount) { setCurrentHealth(currentHp + amount, true); }
  int64_t getCurrentHp() const { return currentHp; }
  int64_t getMaxHp() const { return maxHp; }
  void SetHealthPercent(float ratio, float time);
  void Stop();

 private:
  float Ratio() const { return maxHp > 0 ? float(double(currentHp) / double(maxHp)) : 0; }

  Ref<Image> whiteBar, yellowBar, hpBar;
  float animTime = 0.3f;
  int64_t maxHp = 100, currentHp = 100;
};
