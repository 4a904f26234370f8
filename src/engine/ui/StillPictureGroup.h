#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Painter.h"

// Has its subtree drawn as one picture, which is kept until something in it changes. The subtree
// needs a place of its own in the drawing order.
class StillPictureGroup : public Component {
  COMPONENT(StillPictureGroup, Component)
 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  KeptPicture kept;
};
