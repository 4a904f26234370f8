#pragma once

#include <functional>

#include "progress/guide/GuideForms.h"
#include "progress/guide/GuideMessageUI.h"
#include "ui/widgets/HollowOutMask.h"

// The frame that pulses around an element while the bubble explains it.
class GuideApertureUI : public Component {
  COMPONENT(GuideApertureUI, Component, BubbleOject)
 public:
  Ref<GuideBubble> BubbleOject;
};

// The steps of a tutorial that a tap anywhere passes: messages and apertures. Its node is a button
// that covers the screen.
class MessageGuideController : public Component {
  COMPONENT(MessageGuideController, Component, guideMessageUI, guideApertureUI, shade, spotlight)
 public:
  int32_t m_GuideIndex = 0;
  std::function<void(int32_t index)> ClickAction;

  // The caller activates the node before.
  void ShowMessageGuide(const std::string& message);
  void ShowApertureGuideWithoutDelay(Node* canvas, Node* target, const GuideHint& hint);
  void ShowApertureGuide(Node* canvas, Node* target, const GuideHint& hint);
  void Delay(Node* canvas, Node* target, const GuideHint& hint, float seconds);
  void HideMask();

  // Counts the whole seconds for which a step has been shown.
  void StartGuideTimeRecord();
  void EndGuideTimeRecord();
  bool CheckIsOverTime(int32_t seconds) const { return MessageGuideTime >= seconds; }
  void ReturnClickAction();

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void OnTap();
  void PlaceAperture();
  void HideAperture();
  Routine CountSeconds();
  Routine Pulse();

  Ref<GuideMessageUI> guideMessageUI;
  Ref<GuideApertureUI> guideApertureUI;
  Ref<Node> shade;               // dims the screen behind a message
  Ref<HollowOutMask> spotlight;  // dims it around an aperture's target
  Ref<Node> canvas, target;      // of the aperture
  int32_t MessageGuideTime = 0;
  RoutineHandle ApertureAnimationRoutine, CountDownRoutine;
};
