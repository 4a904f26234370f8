/*
 * Replaces a closing screen by a recording of its last picture, which is replayed with falling
 * opacity for about 0.14 seconds of real time before its node is destroyed.
 */
#include "ui/Afterimage.h"

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(Afterimage)

constexpr float kFadeTime = 0.14f;

void Afterimage::Record(Node* closing, Node* canvas, int order) {
  auto* image = Node::Make("", canvas)->Add<Afterimage>();
  image->sortingOrder = order;
  closing->GetOrAdd<Canvas>()->SetSorting(true, order);
  Painter().Record(closing, Display::View(), kAllLayers, image->picture);
}

void Afterimage::OnFrame() {
  alpha -= Time::RealDelta() / kFadeTime;
  node->Touch();
  if (alpha <= 0) node->Destroy();
}

void Afterimage::OnDraw(Painter& painter) {
  // A mere picture has nothing to touch, so it skips that pass.
  if (painter.Touching()) return;
  painter.SetOrder(sortingOrder);
  painter.Fade(alpha);
  painter.Replay(picture.list);
}
