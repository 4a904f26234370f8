#pragma once

#include <string>

#include "engine/render/DrawList.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"

// Returns the corners of all triangles on the screen in drawing order.
inline std::string DrawScreen() {
  DrawList list;
  Display::Collect(list);
  std::string corners;
  for (const DrawCall& call : list.calls) {
    for (uint32_t i = 0; i < call.indexCount; ++i) {
      const Vertex& vertex = list.vertices[list.indices[call.firstIndex + i]];
      corners.append(reinterpret_cast<const char*>(&vertex), sizeof vertex);
    }
  }
  return corners;
}

inline void TouchAll(const Node* node) {
  node->Touch();
  for (Node* child : node->Children()) TouchAll(child);
}

// Whether what stands still is drawn from memory as it would be anew.
inline bool IsDrawnAsIfAnew() {
  std::string remembered = DrawScreen();
  TouchAll(Scene::Root());
  return remembered == DrawScreen();
}
