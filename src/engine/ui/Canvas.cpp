/*
 * Components that change how the Painter goes through their node's subtree: its order, fading,
 * clipping and whether touches pass. They act in OnDrawSubtree, for drawing and hit tests alike,
 * so setters touch the node to have it drawn again.
 */
#include "engine/ui/Canvas.h"

#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(Canvas)
COMPONENT_SOURCE(CanvasGroup)
COMPONENT_SOURCE(SortingGroup)
COMPONENT_SOURCE(Mask)

void Canvas::SetSorting(bool overrides, int order) {
  overrideSorting = overrides;
  sortingOrder = order;
  node->Touch();
}

void Canvas::OnActivate() {
  if (node->Parent()->HasRect()) return;
  auto cover = [this] {
    node->MakeRect();
    node->SetSizeDelta(Screen::Size());
    // Cancels the main view's scale of kWorldUnit, so one unit in the canvas is one on the screen.
    node->SetLocalScale(1 / Screen::kWorldUnit);
  };
  cover();
  // The canvas covers the screen at once, then again after each resize until it is deactivated.
  resized = Screen::Resized.Add(cover);
}

void Canvas::OnDeactivate() { Screen::Resized.Remove(resized); }

void Canvas::OnDrawSubtree(Painter& painter) {
  if (overrideSorting) painter.SetOrder(sortingOrder);
}

void CanvasGroup::SetAlpha(float value) {
  if (alpha == value) return;
  alpha = value;
  node->Touch();
}

void CanvasGroup::OnDrawSubtree(Painter& painter) {
  painter.Fade(alpha);
  if (!blocksTouches) painter.LetTouchesThrough();
}

void SortingGroup::SetSortingOrder(int value) {
  sortingOrder = value;
  node->Touch();
}

void SortingGroup::OnDrawSubtree(Painter& painter) { painter.SetOrder(sortingOrder); }

void Mask::OnDrawSubtree(Painter& painter) { painter.Clip(node->LocalRect()); }

void TouchFilter::OnDrawSubtree(Painter& painter) {
  if (painter.Touching() && !Accepts(painter.TouchPoint())) painter.LetTouchesThrough();
}
