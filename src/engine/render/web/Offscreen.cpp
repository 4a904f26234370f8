#include "engine/render/Surface.h"

// A page draws only on its canvas.
std::unique_ptr<Surface> MakeOffscreenSurface(int, int) { return nullptr; }
std::unique_ptr<Renderer> MakeOffscreen(int, int) { return nullptr; }
