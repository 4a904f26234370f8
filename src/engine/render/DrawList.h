#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

struct GpuPicture;
struct GpuTexture;
struct StillPicture;

// A picture for the GPU, always owned through shared_ptr; the renderer fills `handle` on first use
// and frees it after the last owner has gone.
struct Texture : std::enable_shared_from_this<Texture> {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;  // RGBA with alpha multiplied in; may be dropped once uploaded
  mutable Rect changed;  // part of `pixels` that the renderer has not seen, in pixels, y down
  bool smooth = true, repeat = false;
  bool hasMargins = false;       // around its pictures, so that others may lie beside it
  bool target = false;           // drawn into by a camera
  mutable uint64_t lastUse = 0;  // the last frame that needed it, as the assets count them
  uint32_t version = 0;          // raised with each change of `pixels`
  mutable std::shared_ptr<GpuTexture> handle;

  Texture() = default;
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
};

// A part of a texture with its natural size; `border` (left, bottom, right, top) cuts it in nine.
struct SpriteData {
  std::string name;  // equals the asset key
  std::shared_ptr<Texture> texture;
  Rect uv{0, 0, 1, 1};  // y down, as the texture's rows lie
  Vec2 size;            // in canvas units
  float border[4] = {};
  Vec2 pivot{0.5f, 0.5f};
};
using SpriteRef = std::shared_ptr<const SpriteData>;

enum class DrawEffect : uint8_t {
  None,
  Grey,  // greyscale, brightness kept
  Hole,  // solid colour with a rounded hole: param = centre x, y and half sizes, in screen units
  HoleRound,
  Sweep,     // a light band that crosses the picture at param[0] from 0 to 1
  Additive,  // adds its light to what is behind
};

struct Vertex {
  float x, y;  // screen units, y up, origin bottom left
  float u, v;
  uint32_t color;  // bytes r, g, b, a; straight alpha
};

struct DrawCall {
  const Texture* texture = nullptr;  // none: plain white
  DrawEffect effect = DrawEffect::None;
  float param[4] = {};
  bool clipped = false;
  Rect clip;  // screen units
  uint32_t firstIndex = 0, indexCount = 0;
  // Drawn in place of triangles, moved by `offset`.
  const StillPicture* still = nullptr;
  Vec2 offset;
};

// One picture, back to front.
struct DrawList {
  Vec2 size;  // screen units covered
  Color clear{0, 0, 0, 1};
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<DrawCall> calls;
  // Drawn first, over the whole window, where this picture has other proportions than that.
  const DrawList* surround = nullptr;

  void Clear() {
    vertices.clear();
    indices.clear();
    calls.clear();
    surround = nullptr;
  }
};

// A picture that outlasts the frame. The renderer keeps its triangles in `handle`, which must be
// dropped when the list changes.
struct StillPicture {
  DrawList list;
  std::vector<std::shared_ptr<const Texture>> textures;  // the list only points at them
  mutable std::shared_ptr<GpuPicture> handle;
};
