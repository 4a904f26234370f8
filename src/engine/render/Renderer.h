#pragma once

#include <memory>
#include <vector>

#include "engine/render/DrawList.h"

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;  // rows from the top
};

// Draws finished lists. The engine runs the same without one.
class Renderer {
 public:
  virtual ~Renderer() = default;
  // `into`: a target texture, or the screen.
  virtual void Draw(const DrawList& list, Texture* into = nullptr) = 0;
  virtual void Present() = 0;
  // The screen as last drawn; `area` in screen units, empty for all of it.
  virtual Pixels Read(Rect area = {}) = 0;
};
