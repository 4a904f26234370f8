#pragma once

#include "ui/UIContext.h"

// A small box that explains what was tapped: opened with a record and the tapped cell's node. A tap
// beside the box closes it.
class DetailPopup : public UIView {
  COMPONENT_BASE(DetailPopup, UIView)
 protected:
  void PointAt(const Ref<Node>& tapped);
  // Once the box has its content: above the cell, or below where the screen ends, at least `margin`
  // from its sides.
  void Place(float margin);

 private:
  Element<Node> Container{this, "Container"};
  Rect cell;
};
