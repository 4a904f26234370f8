#pragma once

#include "engine/scene/Component.h"

class CanvasGroup;

// The picture of a closed screen, which fades out. The screen's code has ended, and the picture can
// be neither found nor touched.
class Afterimage : public Component {
  COMPONENT(Afterimage, Component)
 public:
  // Takes the place of destroying the node: moves its picture to another canvas, with this sorting
  // order.
  static void Leave(Node* closed, Node* canvas, int order);

 protected:
  void OnFrame() override;

 private:
  Ref<CanvasGroup> group;
};
