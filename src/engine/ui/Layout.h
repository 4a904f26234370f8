#pragma once

#include <cstdint>

class Node;

// Places the children of layout groups and fits nodes to their content, once a frame or when
// somebody asks for a size before that. Widths are settled before heights, since texts wrap. Only
// what has changed is measured again.
class Layout {
 public:
  // The node's size or place among its siblings, or its children have changed.
  static void Invalidate(Node* node);
  // The node's content has changed. This invalidates the layout only if the node fits its content.
  static void ContentChanged(Node* node);
  static void Finish();

  // For groups: puts a child `start` from the left or top, and sizes it.
  static void Put(Node* child, int axis, float start, float size);

 private:
  static bool Pending(const Node* node);
  static void Measure(Node* node, int axis);
  static void Arrange(Node* node, int axis);
};
