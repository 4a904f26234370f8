/*
 * Paints graphics that have their own sorting order: Paint sets up a FreeDrawing and hands over to
 * PaintFree, where a sprite becomes one picture and a line one quad per segment.
 */
#include "engine/map/WorldGraphics.h"

#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(SpriteRenderer)
COMPONENT_SOURCE(WorldLine)

void WorldGraphic::SetSortingOrder(int value) {
  sortingOrder = value;
  node->Touch();
}

void WorldGraphic::Paint(Painter& painter) {
  // Lives until the end of this method, so PaintFree runs wholly within it.
  FreeDrawing free(painter, *node, sortingOrder);
  PaintFree(painter);
}

void SpriteRenderer::SetSprite(SpriteRef value) {
  if (sprite == value) return;
  sprite = std::move(value);
  Changed();
}

Vec2 SpriteRenderer::Size() const { return size == Vec2() && sprite ? sprite->size : size; }

void SpriteRenderer::SetSize(Vec2 value) {
  if (size == value) return;
  size = value;
  Changed();
}

void SpriteRenderer::PaintFree(Painter& painter) {
  if (!sprite) return;
  Vec2 now = Size();
  Rect area{-sprite->pivot.x * now.x, -sprite->pivot.y * now.y, now.x, now.y};
  if (painter.Visible(area)) painter.Picture(*sprite, area, GetColor());
}

void WorldLine::SetPoints(std::vector<Vec2> value) {
  points = std::move(value);
  Changed();
}

void WorldLine::PaintFree(Painter& painter) {
  float unit = FreeDrawing::Unit(*node);
  for (size_t i = 1; i < points.size(); ++i) {
    Vec2 from = node->ToLocal(points[i - 1]) / unit, to = node->ToLocal(points[i]) / unit;
    Vec2 along = to - from;
    float length = along.Length();
    // Equal points give no direction, and the division below would be by zero.
    if (length == 0) continue;
    // Each segment is extended by half its thickness at both ends, so that corners close.
    Vec2 reach = along * (thickness / 2 / length), aside{-reach.y, reach.x};
    // From (0, 0) to (10, 0) with thickness 4, reach is (2, 0) and aside (0, 2), so the quad spans
    // (-2, -2) to (12, 2).
    Vertex quad[4];
    const Vec2 corners[] = {from - reach - aside, from - reach + aside, to + reach + aside,
                            to + reach - aside};
    for (int k = 0; k < 4; ++k) quad[k] = {corners[k].x, corners[k].y, 0, 0, 0xffffffff};
    painter.Quads(nullptr, quad, 4, GetColor());
  }
}
