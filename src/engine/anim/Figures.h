#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/FreeDrawing.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Graphic.h"

// A figure by its asset key, for fields of components and view files. Components that show the same
// figure share its data.
bool Parse(std::string_view key, SkeletonRef& value);
std::string Print(const SkeletonRef& value);

// Shows a figure standing on its node's pivot, and moves it.
class Figure : public Graphic, public Animated {
  COMPONENT_BASE(Figure, Graphic, figure, view, skin, animation, loop, speed, mirrored)
 public:
  // Its tracks, looks and handlers.
  Skeleton& State() { return state; }
  // Loads a figure and resets its skin and animation to those of the view file. Handlers are
  // removed unless `keepHandlers` is set. Speed and mirroring stay.
  void SetFigure(SkeletonRef value, bool keepHandlers = false);
  void SetFigure(std::string_view key, bool keepHandlers = false);
  void Rebuild(bool keepHandlers = false);
  Signal<> onRebuild;

 protected:
  Figure() : Animated(Kind::Skeleton) {}
  void OnBind() override;
  void OnActivate() override { StartStepping(); }
  void OnDeactivate() override { StopStepping(); }
  void Advance(float seconds) override;
  void Paint(Painter& painter) override;
  // The length of the figure's unit on its node.
  virtual float Unit() const { return 1; }

 private:
  SkeletonRef figure;
  std::string view, skin, animation;
  bool loop = true;
  float speed = 1;
  bool mirrored = false;
  Skeleton state;
  bool announced = false;  // a redraw has been requested since the last paint
};

// A figure that is drawn in tree order among the other graphics of its canvas.
class SkeletonGraphic : public Figure {
  COMPONENT(SkeletonGraphic, Figure)
};

// A figure with its own sorting order, in the world or between canvases.
class SkeletonAnimation : public Figure {
  COMPONENT(SkeletonAnimation, Figure, sortingOrder)
 public:
  SkeletonAnimation() { SetTouchable(false); }
  int SortingOrder() const { return sortingOrder; }
  void SetSortingOrder(int value);

 protected:
  void Paint(Painter& painter) override;
  float Unit() const override { return FreeDrawing::Unit(*node); }

 private:
  int32_t sortingOrder = FreeDrawing::kSurrounding;
};
