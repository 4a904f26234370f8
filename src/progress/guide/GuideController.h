#pragma once

#include "engine/ui/Canvas.h"
#include "progress/guide/GuideForms.h"
#include "progress/guide/GuideMessageUI.h"
#include "ui/widgets/HollowOutMask.h"

// The highlight of a tutorial's click steps, and the blocker: the image of its node covers the
// screen and takes every touch except those on the target. One on the frame around it is meant for
// it, too.
class GuideController : public TouchFilter {
  COMPONENT(GuideController, TouchFilter, guide_hollowOutMask, GuideSmallBubble)
 public:
  void Guide(Node* newTarget, GuideType type);
  // The hole is always a circle here. Without the finger nothing is highlighted.
  void GuideWithMessage(bool isShowFinger, Node* canvas, Node* newTarget, GuideType type,
                        TranslateType translateType, float time, const GuideHint& hint);
  void Guide(Node* canvas, Node* newTarget, GuideType type, float scale, float time,
             TranslateType translateType, float moveTime);
  void GuideReset(Node* canvas, Node* newTarget);
  Vec2 Center() const { return Form(guideType).Center(); }

  // Both raise the blocker. The second also removes the highlight.
  void ShowMask();
  void ShowClearMask();
  void Darken();  // until the blocker is raised anew
  void HideMask();
  void HideMaskExceptFinger();
  // While it is set, the target takes no touches either.
  void SetIsTextMask(bool flag) { isTextMask = flag; }
  static void SetAlpha(Image* image, float alpha);

  void ShowHollowOutMaskInGuide(Vec2 center);
  void ShowHollowOutMaskInGuide(Node* area);
  void ClearHollowOutAreaInGuide();

  bool Accepts(Vec2 screenPoint) override;
  // Returns what a touch there would hit without the blocker.
  Graphic* FindBelow(Vec2 screenPoint);

 protected:
  void OnBind() override;
  void OnPointerClick(PointerEvent& event) override;

 private:
  // Returns whether the point lies on the target, or so far from it at most.
  bool IsOnTarget(Vec2 screenPoint, float distance = 0) const;
  GuideBase& Form(GuideType type) const;
  void SetBlocking(bool blocks);

  Ref<HollowOutMask> guide_hollowOutMask;  // these two may be absent
  Ref<GuideBubble> GuideSmallBubble;
  Ref<Image> mask;
  Ref<CircleGuide> circleGuide;
  Ref<RectGuide> rectGuide;
  Ref<Node> target;
  GuideType guideType = GuideType::Rect;
  bool isClickMask = false, isTextMask = false;
};
