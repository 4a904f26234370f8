#include "progress/guide/GuideController.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "ui/UIContext.h"
#include "ui/support/UGUITool.h"

COMPONENT_SOURCE(GuideController)

void GuideController::OnBind() {
  mask = node->Get<Image>();
  circleGuide = node->Get<CircleGuide>();
  rectGuide = node->Get<RectGuide>();
  if (!mask) Log::Error("Mask initialization failed!");
  if (!circleGuide || !rectGuide) Log::Error("Material not assigned!");
}

GuideBase& GuideController::Form(GuideType type) const {
  if (type == GuideType::Circle) return *circleGuide;
  return *rectGuide;
}

void GuideController::Guide(Node* newTarget, GuideType type) {
  ShowMask();
  target = newTarget;
  guideType = type;
}

void GuideController::GuideWithMessage(bool isShowFinger, Node* canvas, Node* newTarget,
                                       GuideType type, TranslateType translateType, float time,
                                       const GuideHint& hint) {
  Guide(newTarget, type);
  circleGuide->GuideWithMessage(canvas, newTarget, translateType, time, GuideSmallBubble.Get(),
                                hint);
  if (isShowFinger) {
    ShowHollowOutMaskInGuide(newTarget);
  } else {
    ClearHollowOutAreaInGuide();
  }
}

void GuideController::Guide(Node* canvas, Node* newTarget, GuideType type, float scale, float time,
                            TranslateType translateType, float moveTime) {
  Guide(newTarget, type);
  Form(type).Guide(canvas, newTarget, scale, time, translateType, moveTime);
}

void GuideController::GuideReset(Node* canvas, Node* newTarget) {
  Guide(newTarget, GuideType::Circle);
  circleGuide->Guide(canvas, newTarget, TranslateType::Direct, 1);
  ClearHollowOutAreaInGuide();
}

void GuideController::SetBlocking(bool blocks) {
  isClickMask = blocks;
  SetAlpha(mask.Get(), 0);
  if (GuideSmallBubble) GuideSmallBubble->node->SetActive(false);
}

void GuideController::ShowMask() { SetBlocking(true); }

void GuideController::Darken() {
  if (mask) mask->SetColor(Color::Hex(0x1B2154).WithAlpha(0.66f));
}

void GuideController::ShowClearMask() {
  SetBlocking(true);
  ClearHollowOutAreaInGuide();
}

void GuideController::HideMask() {
  SetBlocking(false);
  ClearHollowOutAreaInGuide();
}

void GuideController::HideMaskExceptFinger() { SetBlocking(false); }

void GuideController::SetAlpha(Image* image, float alpha) {
  if (image) image->SetColor(Color::Hex(0x000000).WithAlpha(alpha));
}

void GuideController::ShowHollowOutMaskInGuide(Vec2 center) {
  if (!guide_hollowOutMask) return;
  guide_hollowOutMask->node->SetActive(true);
  guide_hollowOutMask->SetHollowOutArea(center);
}

// What the player has just gained stays bright.
void GuideController::ShowHollowOutMaskInGuide(Node* area) {
  auto* screen = area->GetInParents<UIContext>();
  bool dims = !screen || screen->Row().Kind != ScreenKind::Gain;
  if (guide_hollowOutMask) guide_hollowOutMask->SetHollowOutArea(area, dims);
}

void GuideController::ClearHollowOutAreaInGuide() {
  if (guide_hollowOutMask) guide_hollowOutMask->ClearHollowOutArea();
}

bool GuideController::IsOnTarget(Vec2 screenPoint, float distance) const {
  Rect open = UGUITool::CalculateBounds(node, target.Get());
  Vec2 at = node->ToLocal(Display::View().Inverse() * screenPoint);
  return at.x > open.x - distance && at.x < open.Right() + distance && at.y > open.y - distance &&
         at.y < open.Top() + distance;
}

bool GuideController::Accepts(Vec2 screenPoint) {
  if (isTextMask) return true;
  return target && isClickMask && !IsOnTarget(screenPoint);
}

Graphic* GuideController::FindBelow(Vec2 screenPoint) {
  bool wasBlocking = std::exchange(isClickMask, false);
  Graphic* found = Display::Touched(screenPoint);
  isClickMask = wasBlocking;
  return found;
}

void GuideController::OnPointerClick(PointerEvent& event) {
  auto* button = target && !isTextMask ? target->Get<Button>() : nullptr;
  if (button && IsOnTarget(event.position, HollowOutMask::kFrame)) button->Click();
}
