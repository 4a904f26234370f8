#pragma once

#include <memory>
#include <string>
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
  // Of the screen, in pixels.
  virtual Vec2 Size() const = 0;
  // False while the window is minimized or hidden.
  virtual bool Visible() const { return true; }
  // Where the window stands on the desktop. Empty without one.
  virtual Rect Place() const { return {}; }
  // `into`: a target texture, or the screen.
  virtual void Draw(const DrawList& list, Texture* into = nullptr) = 0;
  virtual void Present() = 0;
  // Sends pictures to the GPU, and returns whether it has all that the list needs.
  virtual bool Load(const DrawList&) { return true; }
  // The screen as drawn since the last Present; `area` in screen units, empty for all of it.
  virtual Pixels Read(Rect area = {}) = 0;
  // What has been drawn into a target texture.
  virtual Pixels ReadTarget(Texture& target) = 0;
};

// Without a display or a driver these log the reason and return nullptr. A window that is larger
// than the desktop shrinks without changing its shape. `place` is the Place of an earlier one, or
// only a size for a window in the middle. One that `grows` gets larger on a large desktop.
std::unique_ptr<Renderer> MakeWindow(const std::string& title, Rect place, bool grows = false);
std::unique_ptr<Renderer> MakeOffscreen(int width, int height);

// The part of the screen, in pixels from the bottom left, that `units` cover without distortion.
Rect FitScreen(Vec2 units, Vec2 pixels);
