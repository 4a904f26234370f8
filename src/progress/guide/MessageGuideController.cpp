#include "progress/guide/MessageGuideController.h"

#include "engine/anim/Tween.h"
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

void MessageGuideController::ShowApertureGuideWithoutDelay(Node* canvas, Node* target,
                                                           const GuideHint& hint) {
  StartGuideTimeRecord();
  guideMessageUI->node->SetActive(false);
  shade->SetActive(false);
  guideApertureUI->node->SetActive(true);
  aperture = {.canvas = canvas, .target = target, .hint = hint};
  PlaceAperture();
}

void MessageGuideController::PlaceAperture() {
  auto& [canvas, target, hint, screen] = aperture;
  screen = canvas->LocalRect();
  Rect bounds = UGUITool::CalculateBounds(canvas.Get(), target.Get());
  Vec2 size = target->HasRect() ? bounds.Size() + kAperturePadding : kPointAperture;
  guideApertureUI->BubbleOject->ShowAt(bounds.Center(), hint.BubbleMessage, hint.BubbleMoveX,
                                       hint.BubbleMoveY);
  Node* frame = guideApertureUI->node;
  frame->SetSize(size);
  frame->SetAnchoredPosition(bounds.Center());
  spotlight->SetHollowOutArea(target->HasRect() ? target.Get() : frame);
  ApertureAnimationRoutine.Stop();
  ApertureAnimationRoutine = Start(Pulse(size));
}

// The target moves when the window changes.
void MessageGuideController::OnLateFrame() {
  if (!guideApertureUI->node->Active() || !aperture.canvas || !aperture.target) return;
  if (aperture.canvas->LocalRect() != aperture.screen) PlaceAperture();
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

Routine MessageGuideController::Pulse(Vec2 size) {
  Node* frame = guideApertureUI->node;
  Vec2 grown{1 + kPulseGrowth.x / size.x, 1 + kPulseGrowth.y / size.y};
  frame->SetLocalScale(1);
  while (true) {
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
  CountDownRoutine = Start(CountSeconds());
}

void MessageGuideController::EndGuideTimeRecord() {
  CountDownRoutine.Stop();
  MessageGuideTime = 0;
}

Routine MessageGuideController::CountSeconds() {
  while (true) {
    co_await Seconds(1);
    ++MessageGuideTime;
  }
}

void MessageGuideController::ReturnClickAction() {
  EndGuideTimeRecord();
  if (ClickAction) ClickAction(m_GuideIndex);
}
