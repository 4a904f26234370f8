#pragma once

#include "engine/anim/FreeDrawing.h"
#include "engine/ui/Graphic.h"

// Base of graphics that need no canvas and have their own sorting order.
class WorldGraphic : public Graphic {
  COMPONENT_BASE(WorldGraphic, Graphic, sortingOrder)
 public:
  WorldGraphic() { SetTouchable(false); }
  int SortingOrder() const { return sortingOrder; }
  void SetSortingOrder(int value);

 protected:
  void Paint(Painter& painter) final;
  virtual void PaintFree(Painter& painter) = 0;  // in canvas units

 private:
  int32_t sortingOrder = FreeDrawing::kSurrounding;
};

class SpriteRenderer : public WorldGraphic {
  COMPONENT(SpriteRenderer, WorldGraphic, sprite, size)
 public:
  const SpriteRef& Sprite() const { return sprite; }
  void SetSprite(SpriteRef value);
  // The sprite's own size when none was set.
  Vec2 Size() const;
  void SetSize(Vec2 value);

 protected:
  void PaintFree(Painter& painter) override;

 private:
  SpriteRef sprite;
  Vec2 size;
};

// A line through points of the world.
class WorldLine : public WorldGraphic {
  COMPONENT(WorldLine, WorldGraphic, points, thickness)
 public:
  const std::vector<Vec2>& Points() const { return points; }
  void SetPoints(std::vector<Vec2> value);

 protected:
  void PaintFree(Painter& painter) override;

 private:
  std::vector<Vec2> points;
  float thickness = 4;
};
