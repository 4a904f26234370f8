#pragma once

#include <string_view>

#include "engine/base/Math.h"

class Canvas;
class Node;

namespace Utils {

inline Vec2 Copy(Vec2 vector) { return vector; }
inline Vec3 Copy(Vec3 vector) { return vector; }

// "(1.5, 2, 3)", with or without brackets. Anything but three numbers is the origin.
Vec3 ToVector3(std::string_view text);

// Through the main camera; z is the distance from it.
Vec3 ToScreenPoint(Vec3 world);
Vec3 ToWorldPoint(Vec2 screen, float z);
// Where a point of the world lies on a canvas, to place things of the UI over it.
Vec2 WorldToScreenPoint(const Canvas* canvas, Vec2 world);

// The node's rectangle around its pivot.
Rect GetSize(const Node* node);
// Moves a node, which is placed from the middle of the screen, until all of it can be seen.
void FixInScreen(Node* node);

// How far along the way from a to b the point lies: 0 at a, 1 at b, beyond them less and more.
float Vector3InverseLerp(Vec3 a, Vec3 b, Vec3 point);

}  // namespace Utils
