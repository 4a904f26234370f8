#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

// A dragon's stars on the five images below this node. Every five stars make a tier, which has a
// colour of its own.
class DragonStarsView : public Component {
  COMPONENT(DragonStarsView, Component)
 public:
  // Hides the whole row for 0.
  void Stars(int32_t value);
  // Shows the row without a star.
  void SetZero();

 private:
  void DrawStars(int32_t value);
};
