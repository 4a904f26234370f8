#include "ui/Afterimage.h"

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

constexpr float kFadeTime = 0.14f;

void Afterimage::Record(Node* closing, Node* canvas, int order) {
  auto* image = Node::Make("", canvas)->Add<Afterimage>();
  image->sortingOrder = order;
  closing->GetOrAdd<Canvas>()->SetSorting(true, order);
  Painter().Draw(closing, Display::View(), Screen::Size(), kAllLayers, image->picture);
  for (const DrawCall& call : image->picture.calls)
    if (call.texture) image->textures.push_back(call.texture->shared_from_this());
}

void Afterimage::OnFrame() {
  alpha -= Time::RealDelta() / kFadeTime;
  Scene::Touch();
  if (alpha <= 0) node->Destroy();
}

void Afterimage::OnDraw(Painter& painter) {
  if (painter.Touching()) return;
  painter.SetOrder(sortingOrder);
  painter.Fade(alpha);
  painter.Replay(picture);
}
