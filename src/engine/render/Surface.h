#pragma once

#include <cstdint>
#include <memory>

#include "engine/render/Renderer.h"

// A screen with the OpenGL ES context that draws on it.
class Surface {
 public:
  virtual ~Surface() = default;
  virtual void MakeCurrent() = 0;
  virtual void Begin() {}  // before anything is drawn on the screen
  virtual Vec2 Size() const = 0;
  virtual bool Visible() const { return true; }
  virtual Rect Place() const { return {}; }
  virtual void Swap() = 0;
  // Returns whether the system has taken away all GL objects since the last call, and there is a
  // new context.
  virtual bool TakeLoss() { return false; }
  // The bytes of large pictures that may go to the GPU in a frame.
  virtual size_t UploadLimit() const { return SIZE_MAX; }
};

// nullptr without a driver.
std::unique_ptr<Surface> MakeOffscreenSurface(int width, int height);

std::unique_ptr<Renderer> MakeRenderer(std::unique_ptr<Surface> surface);
