#pragma once

#include "engine/render/DrawList.h"

class Node;
class Painter;

// While it lives, a component draws free of the canvas around it: with a place of its own in the
// drawing order, and in canvas units whether there is a canvas or not.
class FreeDrawing {
 public:
  static constexpr int kSurrounding = -1;  // the order of what is around

  FreeDrawing(Painter& painter, const Node& node, int order);
  ~FreeDrawing();
  FreeDrawing(const FreeDrawing&) = delete;

  // The length of such a unit on this node.
  static float Unit(const Node& node);

 private:
  Painter& painter;
  const Affine before;
};
