#pragma once

#include "engine/scene/Component.h"

class CanvasGroup;

// What a closed screen leaves for a moment: its picture, which fades. The screen itself has gone,
// and nobody can find or touch what is left.
class Afterimage : public Component {
  COMPONENT(Afterimage, Component)
 public:
  // Instead of destroying the node. The picture moves to another canvas, and is drawn in this
  // order.
  static void Leave(Node* closed, Node* canvas, int order);

 protected:
  void OnFrame() override;

 private:
  Ref<CanvasGroup> group;
};
