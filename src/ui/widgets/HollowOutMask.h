#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

// Dims the screen around one control and points at it. Touches go through, wherever they are.
class HollowOutMask : public RawImage {
  COMPONENT(HollowOutMask, RawImage, finger)
 public:
  HollowOutMask() { SetTouchable(false); }
  void SetHollowOutArea(Node* area);
  // Only points, at a place on the mask.
  void SetHollowOutArea(Vec2 center);
  void ClearHollowOutArea();

 protected:
  void OnLateFrame() override { Follow(); }

 private:
  void Follow();

  Ref<Node> finger;
  Ref<Node> area;
  Vec2 middle, half;  // of the hole, on the screen
};
