#pragma once

#include "engine/map/WorldGraphics.h"
#include "engine/ui/Element.h"

// The three sprites of a player's marker on the map.
class DKPlayerIcon : public ElementHost {
  COMPONENT(DKPlayerIcon, ElementHost)
 public:
  Element<SpriteRenderer> Avatar{this, "Avatar"}, BG{this, "BG"}, Border{this, "Border"};
};
