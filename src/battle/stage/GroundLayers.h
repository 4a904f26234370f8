#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "engine/scene/Component.h"

// The pictures of a BattleGround, for a screen whose landscape comes from a table.
class GroundLayers : public Component {
  COMPONENT(GroundLayers, Component)
 public:
  // Takes sprites from the sky to the ground. Layers beyond the list are hidden; an empty list
  // changes nothing.
  void Show(const List<std::string>& sprites);
};
