#pragma once

#include "engine/render/DrawList.h"

class Node;
class Painter;

// Within its scope, a component draws with its own sorting order, and in canvas units whether there
// is a canvas or not.
class FreeDrawing {
 public:
  static constexpr int kSurrounding = -1;  // takes the order of the enclosing canvas

  FreeDrawing(Painter& painter, const Node& node, int order);
  ~FreeDrawing();
  FreeDrawing(const FreeDrawing&) = delete;

  // The length of a canvas unit in this node's coordinates.
  static float Unit(const Node& node);

 private:
  Painter& painter;
  const Affine before;
};
