#include "ui/widgets/HollowOutMask.h"

#include "engine/ui/Camera.h"

void HollowOutMask::SetHollowOutArea(Node* control) {
  node->SetActive(true);
  area = control;
  Follow();
}

void HollowOutMask::SetHollowOutArea(Vec2 center) {
  if (!finger) return;
  finger->SetActive(true);
  finger->SetPosition(node->ToWorld(center));
}

void HollowOutMask::ClearHollowOutArea() {
  if (GetEffect() != Effect::Hole) return;
  area = nullptr;
  SetEffect(Effect::None);
  if (finger) finger->SetActive(false);
  node->SetActive(false);
}

// The control may move, and may go.
void HollowOutMask::Follow() {
  if (!area) return ClearHollowOutArea();
  Rect inner = area->LocalRect();
  Affine view = Display::View() * area->World();
  Vec2 center = view * inner.Center(), right = view.Direction({inner.width / 2, 0}),
       up = view.Direction({0, inner.height / 2});
  Vec2 size{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
  if (GetEffect() == Effect::Hole && center == middle && size == half) return;
  SetEffect(Effect::Hole, middle = center, half = size);
  SetHollowOutArea(node->ToLocal(area->ToWorld(inner.Center())));
}
