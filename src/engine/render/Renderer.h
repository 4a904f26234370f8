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
  // `into`: a target texture, or the screen.
  virtual void Draw(const DrawList& list, Texture* into = nullptr) = 0;
  virtual void Present() = 0;
  // The screen as drawn since the last Present; `area` in screen units, empty for all of it.
  virtual Pixels Read(Rect area = {}) = 0;
  // What has been drawn into a target texture.
  virtual Pixels ReadTarget(Texture& target) = 0;
};

// Without a display or a driver these log the reason and return nullptr.
std::unique_ptr<Renderer> MakeWindow(const std::string& title, int width, int height);
std::unique_ptr<Renderer> MakeOffscreen(int width, int height);

// The part of the screen, in pixels from the bottom left, that `units` cover without distortion.
Rect FitScreen(Vec2 units, Vec2 pixels);
