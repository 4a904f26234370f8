#pragma once

#include "engine/scene/Component.h"

// Names the picture that marks the current choice among several. A tap on that one has no effect,
// which tells the players of driver/ that its button isn't broken.
class ChosenMark : public Component {
  COMPONENT(ChosenMark, Component)
};
