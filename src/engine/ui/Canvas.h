#pragma once

#include "engine/scene/Component.h"

// Content with its own place in the drawing order. A canvas whose parent has no rectangle covers
// the screen.
class Canvas : public Component {
  COMPONENT(Canvas, Component, overrideSorting, sortingOrder)
 public:
  bool OverrideSorting() const { return overrideSorting; }
  int SortingOrder() const { return sortingOrder; }
  void SetSorting(bool overrides, int order);

 protected:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnDrawSubtree(Painter& painter) override;

 private:
  bool overrideSorting = false;
  int32_t sortingOrder = 0;
  int resized = 0;
};

// Fades a subtree, and decides whether it takes touches.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup, Component, alpha, interactable, blocksTouches)
 public:
  float Alpha() const { return alpha; }
  void SetAlpha(float value);
  bool Interactable() const { return interactable; }
  void SetInteractable(bool value) { interactable = value; }
  void SetBlocksTouches(bool value) { blocksTouches = value; }

 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  float alpha = 1;
  bool interactable = true, blocksTouches = true;
};

// Gives a subtree an order of its own, also within a canvas.
class SortingGroup : public Component {
  COMPONENT(SortingGroup, Component, sortingOrder)
 public:
  int SortingOrder() const { return sortingOrder; }
  void SetSortingOrder(int value);

 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  int32_t sortingOrder = 0;
};

// Clips drawing and touches to the node's rectangle.
class Mask : public Component {
  COMPONENT(Mask, Component)
 protected:
  void OnDrawSubtree(Painter& painter) override;
};

// May refuse touches of its node and everything below it; they then fall through.
class TouchFilter : public Component {
  COMPONENT_BASE(TouchFilter, Component)
 public:
  virtual bool Accepts(Vec2 screenPoint) = 0;

 protected:
  void OnDrawSubtree(Painter& painter) override;
};
