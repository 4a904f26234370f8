#include "progress/guide/GuideForms.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Graphic.h"
#include "progress/guide/GuideMessageUI.h"
#include "ui/support/UGUITool.h"

COMPONENT_SOURCE(CircleGuide)
COMPONENT_SOURCE(RectGuide)

namespace {

constexpr Rect kWithoutTarget{-2000, -2000, 4000, 4000};
constexpr float kMessageRadius = 212.13203f;

// Returns the part of `seconds` that has passed after this frame. Zero seconds pass at once.
float AdvanceTimer(float& timer, float seconds) {
  timer = seconds > 0 ? std::min(timer + Time::Delta() / seconds, 1.f) : 1;
  return timer;
}

}  // namespace

void GuideBase::Guide(Node* onCanvas, Node* target, TranslateType translateType, float time) {
  canvas = onCanvas;
  targetCorners = target ? UGUITool::CalculateBounds(onCanvas, target) : kWithoutTarget;
  center = targetCorners.Center();
  isScaling = false;
  isMoving = target && translateType == TranslateType::Slow;
  if (isMoving) {
    startCenter = material.Center;
    centerTimer = 0;
    centerTime = time;
    SetFrames(true);
  } else if (target) {
    material.Center = center;
  }
}

void GuideBase::Guide(Node* onCanvas, Node* target, float scale, float time,
                      TranslateType translateType, float moveTime) {
  Guide(onCanvas, target, translateType, moveTime);
  startScale = scale;
  scaleTimer = 0;
  scaleTime = time;
  isScaling = true;
  SetFrames(true);
  Resize(scale);
  ApplyMaterial();
}

void GuideBase::OnFrame() {
  if (!isScaling && !isMoving) return SetFrames(false);
  if (isScaling) {
    float part = AdvanceTimer(scaleTimer, scaleTime);
    Resize(startScale + (1 - startScale) * part);
    isScaling = part < 1;
  }
  if (isMoving) {
    float part = AdvanceTimer(centerTimer, centerTime);
    material.Center = startCenter + (center - startCenter) * part;
    isMoving = part < 1;
  }
  ApplyMaterial();
}

void GuideBase::ApplyMaterial() {
  if (canvas && node->Get<Image>()) Cut(Display::View() * canvas->ToWorld(material.Center));
}

void CircleGuide::Guide(Node* onCanvas, Node* target, TranslateType translateType, float moveTime) {
  GuideBase::Guide(onCanvas, target, translateType, moveTime);
  r = targetCorners.Size().Length() / 2;
  Resize(1);
  ApplyMaterial();
}

void CircleGuide::GuideWithMessage(Node* onCanvas, Node* target, TranslateType translateType,
                                   float moveTime, GuideBubble* bubble, const GuideHint& hint) {
  GuideBase::Guide(onCanvas, target, translateType, moveTime);
  r = kMessageRadius;
  Resize(1);
  ApplyMaterial();
  if (bubble) bubble->ShowAt(target, hint);
}

void CircleGuide::Cut(Vec2 screenCenter) {
  Vec2 radii{material.Slider, material.Slider};
  node->Get<Image>()->SetEffect(DrawEffect::HoleRound, screenCenter, radii);
}

void RectGuide::Guide(Node* onCanvas, Node* target, TranslateType translateType, float moveTime) {
  GuideBase::Guide(onCanvas, target, translateType, moveTime);
  Resize(1);
  ApplyMaterial();
}

void RectGuide::Resize(float scale) {
  material.SliderX = targetCorners.width / 2 * scale;
  material.SliderY = targetCorners.height / 2 * scale;
}

void RectGuide::Cut(Vec2 screenCenter) {
  Vec2 half{material.SliderX, material.SliderY};
  node->Get<Image>()->SetEffect(DrawEffect::Hole, screenCenter, half);
}
