#include "progress/guide/MessageGuideController.h"

#include "engine/anim/Tween.h"
#include "engine/ui/Camera.h"
#include "engine/ui/StrayTaps.h"
#include "foundation/utils/Delays.h"
#include "progress/guide/GuideTextEffect.h"
#include "ui/support/UGUITool.h"

COMPONENT_SOURCE(GuideApertureUI)
COMPONENT_SOURCE(MessageGuideController)

namespace {

constexpr float kSecondsPerLetter = 0.05f, kHalfPulse = 0.5f;
constexpr Vec2 kPointAperture{170, 170}, kAperturePadding{20, 20}, kPulseGrowth{30, 20};

}  // namespace

void MessageGuideController::OnCreate() {
  node->Get<Button>()->OnClick([this] { OnTap(); });
}

void MessageGuideController::OnTap() {
  if (guideMessageUI->node->Active()) {
    GuideTextEffect& typing = guideMessageUI->TextEffect();
    if (!guideMessageUI->IsTextEffectFinish()) return typing.StopTextEffext();
    if (CheckIsOverTime(typing.IsStopWhenDoingTextEffect ? 2 : 1)) ReturnClickAction();
  } else if (guideApertureUI->node->Active() && CheckIsOverTime(1)) {
    ReturnClickAction();
  }
}

void MessageGuideController::ShowMessageGuide(const std::string& message) {
  StartGuideTimeRecord();
  HideAperture();
  shade->SetActive(true);
  guideMessageUI->PopIn();
  guideMessageUI->SetContent(message, kSecondsPerLetter);
}

void MessageGuideController::ShowApertureGuideWithoutDelay(Node* onCanvas, Node* newTarget,
                                                           const GuideHint& hint) {
  StartGuideTimeRecord();
  guideMessageUI->node->SetActive(false);
  shade->SetActive(false);
  Node* frame = guideApertureUI->node;
  frame->SetActive(true);
  canvas = onCanvas;
  target = newTarget;
  PlaceAperture();
  guideApertureUI->BubbleOject->ShowAt(newTarget, hint);
  spotlight->SetHollowOutArea(newTarget->HasRect() ? newTarget : frame);
  ApertureAnimationRoutine.Stop();
  ApertureAnimationRoutine = Start(Pulse());
}

void MessageGuideController::PlaceAperture() {
  Rect bounds = UGUITool::CalculateBounds(canvas.Get(), target.Get());
  Node* frame = guideApertureUI->node;
  frame->SetSize(target->HasRect() ? bounds.Size() + kAperturePadding : kPointAperture);
  frame->SetAnchoredPosition(bounds.Center());
}

// The target moves when the window changes.
void MessageGuideController::OnLateFrame() {
  if (guideApertureUI->node->Active() && canvas && target) PlaceAperture();
}

void MessageGuideController::ShowApertureGuide(Node* canvas, Node* target, const GuideHint& hint) {
  ShowApertureGuideWithoutDelay(canvas, target, hint);
}

void MessageGuideController::Delay(Node* canvas, Node* target, const GuideHint& hint,
                                   float seconds) {
  Utils::DelayInvoke(this, seconds, [this, canvas, element = Ref<Node>(target), hint] {
    if (element) ShowApertureGuideWithoutDelay(canvas, element.Get(), hint);
  });
}

Routine MessageGuideController::Pulse() {
  Node* frame = guideApertureUI->node;
  frame->SetLocalScale(1);
  while (true) {
    Vec2 size = frame->Size();
    Vec2 grown{1 + kPulseGrowth.x / size.x, 1 + kPulseGrowth.y / size.y};
    Tween::Scale(frame, grown, kHalfPulse);
    co_await Seconds(kHalfPulse);
    Tween::Scale(frame, 1, kHalfPulse);
    co_await Seconds(kHalfPulse);
  }
}

void MessageGuideController::HideAperture() {
  ApertureAnimationRoutine.Stop();
  guideApertureUI->BubbleOject->node->SetActive(false);
  guideApertureUI->node->SetActive(false);
  spotlight->ClearHollowOutArea();
}

void MessageGuideController::HideMask() {
  guideMessageUI->node->SetActive(false);
  HideAperture();
  node->SetActive(false);
}

void MessageGuideController::StartGuideTimeRecord() {
  EndGuideTimeRecord();
  StrayTaps::Replace(node);
  CountDownRoutine = Start(CountSeconds());
}

void MessageGuideController::EndGuideTimeRecord() {
  CountDownRoutine.Stop();
  MessageGuideTime = 0;
}

Routine MessageGuideController::CountSeconds() {
  co_await Display::UntilSeen();
  while (true) {
    co_await Seconds(1);
    ++MessageGuideTime;
  }
}

void MessageGuideController::ReturnClickAction() {
  EndGuideTimeRecord();
  if (ClickAction) ClickAction(m_GuideIndex);
}
