#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Graphic.h"

class BattleEntityUIBinder;

// The player's hero standing on a magic circle, inside its shield. View files write
// <HeroOnCircle/>, whose place is the ground under the hero.
class HeroPreview : public ElementHost {
  COMPONENT(HeroPreview, ElementHost)
 public:
  // The index is the circle's id less 10000; 0 is no circle.
  void ShowCircle(int32_t index);
  void ShowWornCircle();
  BattleEntityUIBinder* Binder() const;

 private:
  Element<Image> floor{this, "circleFloor"};
};
