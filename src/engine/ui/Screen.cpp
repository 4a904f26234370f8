#include "engine/ui/Screen.h"

#include "engine/scene/Scene.h"

namespace Screen {

Signal<> Resized;

namespace {

Vec2 size = kDesign, pixels = kDesign;
Rect safeArea{0, 0, kDesign.x, kDesign.y};

}  // namespace

Vec2 Size() { return size; }
Vec2 Pixels() { return pixels; }
float PixelScale() { return pixels.y / size.y; }
Rect SafeArea() { return safeArea; }

void Resize(Vec2 to) {
  pixels = {std::max(1.f, to.x), std::max(1.f, to.y)};
  float scale = std::min(pixels.x / kDesign.x, pixels.y / kDesign.y);
  size = pixels / scale;
  safeArea = {0, 0, size.x, size.y};
  Scene::Touch();
  Resized();
}

void SetSafeArea(Rect area) { safeArea = area; }

}  // namespace Screen
