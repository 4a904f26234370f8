#pragma once

#include <map>
#include <memory>

#include "engine/render/DrawList.h"

// Pixels that lie outside of the program's memory, such as those that a browser has decoded.
struct PixelSource {
  virtual ~PixelSource() = default;
  virtual void SendRows(int first, int count) const = 0;  // to the GL texture that is bound
};

// For textures without `pixels`, until the GPU has them.
inline std::map<const Texture*, std::shared_ptr<const PixelSource>> pixelSources;

inline bool HasPixels(const Texture& texture) {
  return !texture.pixels.empty() || pixelSources.contains(&texture);
}
