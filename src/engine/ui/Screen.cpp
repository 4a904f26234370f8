#include "engine/ui/Screen.h"

#include <algorithm>

#include "engine/scene/Scene.h"

namespace Screen {

Signal<> Resized;

namespace {

Vec2 size = kDesign, pixels = kDesign;
float scale = 1;
float unsafeTop = 0, unsafeBottom = 0;

}  // namespace

Vec2 Size() { return size; }
Vec2 Pixels() { return pixels; }
float PixelScale() { return scale; }

void Resize(Vec2 to, Vec2 largest) {
  pixels = {std::max(1.f, to.x), std::max(1.f, to.y)};
  float free = std::max(1.f, pixels.y - unsafeTop - unsafeBottom);
  scale = std::min(pixels.x / kDesign.x, free / kDesign.y);
  size = {std::min(pixels.x / scale, largest.x), std::min(pixels.y / scale, largest.y)};
  Scene::Touch();
  Resized();
}

Rect SafeArea() {
  float surround = (pixels.y / scale - size.y) / 2;
  auto covered = [&](float edge) { return edge > 0 ? std::max(0.f, edge / scale - surround) : 0; };
  float bottom = covered(unsafeBottom);
  return {0, bottom, size.x, size.y - bottom - covered(unsafeTop)};
}

void SetUnsafeEdges(float top, float bottom) {
  unsafeTop = top;
  unsafeBottom = bottom;
}

}  // namespace Screen
