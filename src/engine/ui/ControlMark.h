#pragma once

#include "engine/scene/Component.h"

// Something that stands on a control, such as a red dot. It is told when the control turns grey,
// and when it has its colours back.
class ControlMark : public Component {
  COMPONENT_BASE(ControlMark, Component)
 public:
  virtual void OnControlChange(bool isGrey) = 0;
};
