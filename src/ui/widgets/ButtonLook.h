#pragma once

#include "engine/ui/Graphic.h"

ENUM(ButtonPaint, Own, Gold, Grey)

// Paints the button that it stands on: gold while it gives something for nothing, grey once it has
// nothing left to give. `Own` is the look of the view.
class ButtonLook : public Component {
  COMPONENT(ButtonLook, Component, paint, own)
 public:
  void Show(ButtonPaint value);

 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  ButtonPaint paint{};
  SpriteRef own;
};
