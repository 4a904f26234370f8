/*
 * Scales the painter's transform while an object lives and restores it at the end, so overlapping
 * objects must end in reverse order.
 */
#include "engine/anim/FreeDrawing.h"

#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

FreeDrawing::FreeDrawing(Painter& painter, const Node& node, int order)
    : painter(painter), before(painter.ToScreen()) {
  float unit = Unit(node);
  // On the right, so the scaling comes before the older transform.
  painter.SetToScreen(before * Affine{unit, 0, 0, unit});
  painter.SetFree(order == kSurrounding ? painter.Order() : order);
}

FreeDrawing::~FreeDrawing() { painter.SetToScreen(before); }

float FreeDrawing::Unit(const Node& node) {
  bool isOnMap = node.Layer() >= RenderLayer::Bigmap;  // spares the search for a canvas
  return !isOnMap && node.GetInParents<Canvas>() ? 1 : 1 / Screen::kWorldUnit;
}
