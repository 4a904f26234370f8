#include "ui/Afterimage.h"

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"

constexpr float kFadeTime = 0.14f;

namespace {

// Removes every component that isn't needed to draw the picture.
void Strip(Node* node) {
  using Hook = ComponentClass::Hook;
  constexpr uint32_t draws = Hook::Draw | Hook::DrawSubtree | Hook::Arrange;
  constexpr uint32_t touched = Hook::Down | Hook::Click | Hook::Drag | Hook::Drop | Hook::Wheel;
  node->SetName("");
  auto components = node->Components();
  for (Component* each : components)
    if (!each->Class().Has(draws) || each->Class().Has(touched)) node->Remove(each);
  auto children = node->Children();
  for (Node* child : children) Strip(child);
}

}  // namespace

void Afterimage::Leave(Node* closed, Node* canvas, int order) {
  closed->Dispose();
  Strip(closed);
  closed->SetParent(canvas);
  closed->GetOrAdd<Canvas>()->SetSorting(true, order);
  auto* image = closed->Add<Afterimage>();
  image->group = closed->GetOrAdd<CanvasGroup>();
  image->group->SetBlocksTouches(false);
}

void Afterimage::OnFrame() {
  group->SetAlpha(group->Alpha() - Time::RealDelta() / kFadeTime);
  if (group->Alpha() <= 0) node->Destroy();
}
