#pragma once

#include <cstdint>

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

// The bar over a fighter's body, for stages that have none on the screen. Its three layers slide
// and shrink one after the other.
class HealthBar : public Component {
  COMPONENT(HealthBar, Component, backMask, middleMask, frontMask, frontRenderer, redHpSprite,
            greenHpSprite, maxHpPosX, emptyHpPosX)
 public:
  void setMaxHealth(int64_t max);
  // A hidden bar keeps its value.
  void updateCurrentHealth(int64_t current, bool anim);
  void setCurrentHealth(int64_t hp) { updateCurrentHealth(hp, false); }
  void damage(int64_t amount) { updateCurrentHealth(currentHp - amount, true); }
  void recovery(int64_t amount) { updateCurrentHealth(currentHp + amount, true); }
  int64_t getCurrentHp() const { return currentHp; }
  void SetRedHp() { frontRenderer->SetSprite(redHpSprite); }
  void SetGreenHp() { frontRenderer->SetSprite(greenHpSprite); }

 private:
  float ShareOf(int64_t hp) const { return maxHp > 0 ? float(double(hp) / double(maxHp)) : 0; }

  Ref<Node> backMask, middleMask, frontMask;
  Ref<Image> frontRenderer;
  SpriteRef redHpSprite, greenHpSprite;
  float maxHpPosX = 0, emptyHpPosX = 0;
  int64_t maxHp = 100, currentHp = 100;
};
