#pragma once

#include "ui/UIContext.h"

// A small box that explains what was tapped: opened with a record and the tapped cell's node. A tap
// beside the box closes it, and on another cell of the kind explains that one instead. One on a tab
// or a way back leads there at once.
class DetailPopup : public UIView {
  COMPONENT_BASE(DetailPopup, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void PointAt(const Ref<Node>& tapped);
  // Moves the filled box above the cell, or below it when there is no room above. The box keeps
  // `margin` from the sides of the screen.
  void PlaceBox(float margin);

 private:
  Element<Node> Container{this, "Container"};
  Rect cell;
};
