#pragma once

#include "engine/base/Math.h"
#include "engine/base/Signal.h"

// The canvas that everything is laid out on. It covers at least 1080 x 1920 units, whatever the
// window; a unit is 1/192 of a world unit. Screen points count from the bottom left.
namespace Screen {

constexpr float kWorldUnit = 192;
constexpr Vec2 kDesign{1080, 1920};

Vec2 Size();
Vec2 Pixels();
float PixelScale();  // device pixels to a canvas unit
void Resize(Vec2 pixels);
extern Signal<> Resized;
// The part free of notches and rounded corners.
Rect SafeArea();
void SetSafeArea(Rect area);

}  // namespace Screen
