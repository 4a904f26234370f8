#pragma once

#include "engine/ui/Camera.h"

// An arrow that points at something while it is out of sight. It moves along the edges of this
// node, which lies on a canvas, and stands at its middle by its anchors. The picture points to the
// right.
class EdgeMarker : public Component {
  COMPONENT(EdgeMarker, Component, arrow, target)
 public:
  void SetTarget(Ref<Node> value) { target = value; }
  // Which camera looks at the target; the main one when none is set.
  void SetCamera(Ref<Camera> value) { camera = value; }

 protected:
  void OnLateFrame() override;

 private:
  Ref<Node> arrow, target;
  Ref<Camera> camera;
};
