#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/FreeDrawing.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Graphic.h"

// A figure by its asset key, for fields of components and view files. All who show it share its
// data.
bool Parse(std::string_view key, SkeletonRef& value);
std::string Print(const SkeletonRef& value);

// Shows a figure standing on its node's pivot, and moves it.
class Figure : public Graphic, public Animated {
  COMPONENT_BASE(Figure, Graphic, figure, view, skin, animation, loop, speed, mirrored)
 public:
  // Its tracks, looks and handlers.
  Skeleton& State() { return state; }
  // Another figure, or the same one anew. It wears and plays what its view file says, and has no
  // handlers unless they are kept. Its speed and side stay.
  void SetFigure(SkeletonRef value, bool keepHandlers = false);
  void SetFigure(std::string_view key, bool keepHandlers = false);
  void Rebuild(bool keepHandlers = false);
  Signal<> onRebuild;

  // Where a bone is in the world, to hang effects on.
  Vec2 BonePosition(std::string_view bone);

 protected:
  Figure() : Animated(Kind::Skeleton) {}
  void OnBind() override;
  void OnActivate() override { Run(); }
  void OnDeactivate() override { Rest(); }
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
  bool announced = false;  // the change since it was painted
};

// On a canvas, where it stands among the other graphics.
class SkeletonGraphic : public Figure {
  COMPONENT(SkeletonGraphic, Figure)
};

// Free in the world, or between canvases.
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
