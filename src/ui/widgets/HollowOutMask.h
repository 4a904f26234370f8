#pragma once

#include <optional>

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

// Points at one control and, usually, dims the screen around it. Touches go through, wherever they
// are.
class HollowOutMask : public RawImage {
  COMPONENT(HollowOutMask, RawImage, finger, PickImage)
 public:
  static constexpr float kFrame = 36;  // around the control

  HollowOutMask() { SetTouchable(false); }
  void SetHollowOutArea(Node* area, bool dims = true);
  // Only shows the finger, at a point of the mask.
  void SetHollowOutArea(Vec2 center);
  void ClearHollowOutArea();
  // Returns the place on the screen to which all else is dimmed, if there is one.
  std::optional<Vec2> AskedTap() const;

 protected:
  void OnLateFrame() override { DoUpdate(); }

 private:
  void DoUpdate();

  Ref<Node> finger, PickImage;  // the latter is an optional frame around the hole
  Ref<Node> area;
  bool isDimming = true;
  Vec2 middle, half;  // the control's centre and half size, on the screen
  Rect room;          // of the mask, when the finger and the frame were placed
};
