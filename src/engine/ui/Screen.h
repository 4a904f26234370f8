#pragma once

#include "engine/base/Math.h"
#include "engine/base/Signal.h"

// The canvas that everything is laid out on. Its safe area has at least 1080 x 1920 units, whatever
// the window; a unit is 1/192 of a world unit. Screen points count from the bottom left.
namespace Screen {

constexpr float kWorldUnit = 192;
constexpr Vec2 kDesign{1080, 1920};
constexpr Vec2 kLargest{1080, 2400};  // what the backgrounds are drawn for

Vec2 Size();
Vec2 Pixels();       // of the whole window
float PixelScale();  // device pixels to a canvas unit

// Makes the canvas fill a window of this size, as far as `largest` lets it grow. What is left of
// the window shows the surround.
void Resize(Vec2 pixels, Vec2 largest = {1e9f, 1e9f});
extern Signal<> Resized;

// The part of the canvas that is free of notches and rounded corners.
Rect SafeArea();
// How many pixels of the window these take at its top and at its bottom, from the next Resize on.
void SetUnsafeEdges(float top, float bottom);

}  // namespace Screen
