#pragma once

#include "engine/render/DrawList.h"
#include "engine/scene/Component.h"

// The last picture of a closed screen, which fades out. It is only a recording: the screen itself
// is destroyed at once, together with its tweens, loads and handlers.
class Afterimage : public Component {
  COMPONENT(Afterimage, Component)
 public:
  // Records what `closing` shows now, and draws that on `canvas` with this sorting order.
  static void Record(Node* closing, Node* canvas, int order);

 protected:
  void OnFrame() override;
  void OnDraw(Painter& painter) override;

 private:
  StillPicture picture;
  int sortingOrder = 0;
  float alpha = 1;
};
