/*
 * Keeps a hole in the mask, a finger and an optional frame on one control. SetHollowOutArea stores
 * the control and calls DoUpdate, which runs again in each late frame and places things anew only
 * after a change. The hole is measured on the screen, while the finger and the frame are placed in
 * the world. When the control is gone, the mask clears and hides itself.
 */
#include "ui/widgets/HollowOutMask.h"

#include "engine/anim/Tween.h"
#include "engine/ui/Camera.h"

COMPONENT_SOURCE(HollowOutMask)

constexpr float kHandLength = 180;
// As a half size this makes the hole far larger than a screen, so nothing is dimmed.
constexpr Vec2 kWholeScreen{1e5f, 1e5f};

void HollowOutMask::SetHollowOutArea(Node* control, bool dims) {
  // Without the effect DoUpdate can't return early, so a new `dims` takes effect even if the place
  // is the same.
  SetEffect(DrawEffect::None);
  isDimming = dims;
  if (PickImage) PickImage->SetActive(dims);
  node->SetActive(true);
  area = control;
  DoUpdate();
}

void HollowOutMask::SetHollowOutArea(Vec2 center) {
  if (!finger) return;
  finger->SetActive(true);
  finger->SetPosition(node->ToWorld(center));
  // The hand reaches to the right and down from its tip, unless the screen ends there.
  Rect screen = node->LocalRect();
  // The hand is mirrored on an axis where it lacks room: with the right edge at 500, a centre at
  // 400 would need 580, so it points the other way.
  finger->SetLocalScale({center.x + kHandLength > screen.Right() ? -1.f : 1.f,
                         center.y - kHandLength < screen.y ? -1.f : 1.f});
}

void HollowOutMask::ClearHollowOutArea() {
  // A finger shown at a bare point has no hole, so the update in each late frame leaves it alone.
  if (GetEffect() != DrawEffect::Hole) return;
  area = nullptr;
  SetEffect(DrawEffect::None);
  if (PickImage) {
    Tweens::StopAll(PickImage.Get());
    PickImage->SetLocalScale(1);
  }
  if (finger) finger->SetActive(false);
  node->SetActive(false);
}

std::optional<Vec2> HollowOutMask::AskedTap() const {
  if (!node->Active() || GetEffect() != DrawEffect::Hole || !isDimming) return std::nullopt;
  return middle;
}

// Keeps the hole on the control, which may move or be destroyed.
void HollowOutMask::DoUpdate() {
  if (!area) return ClearHollowOutArea();
  Rect inner = area->LocalRect();
  Affine view = Display::View() * area->World();
  Vec2 center = view * inner.Center(), right = view.Direction({inner.width / 2, 0}),
       up = view.Direction({0, inner.height / 2});
  // Adding the extents of both half axes gives the upright box around a turned control: (3, 4) and
  // (-8, 6) give 11 by 10.
  Vec2 size{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
  // The mask's own rectangle counts too, because the finger's direction depends on its edges.
  bool isPlaced = center == middle && size == half && room == node->LocalRect();
  if (GetEffect() == DrawEffect::Hole && isPlaced) return;
  middle = center;
  half = size;
  room = node->LocalRect();
  SetEffect(DrawEffect::Hole, middle, isDimming ? half : kWholeScreen);
  SetHollowOutArea(node->ToLocal(area->ToWorld(inner.Center())));
  if (!PickImage) return;
  PickImage->SetPosition(area->ToWorld(inner.Center()));
  // The frame's width is added on both sides: a half size of 100 by 50 gives 272 by 172.
  PickImage->SetSize(half * 2 + Vec2{kFrame, kFrame} * 2);
}
