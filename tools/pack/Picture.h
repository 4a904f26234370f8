#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

struct Picture {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;  // bytes r, g, b, a; alpha multiplied in
  Vec2 size;                     // in canvas units
  Vec2 origin;                   // where the drawing's own origin lies, from the lower left corner

  void Resize(int w, int h) {
    width = w;
    height = h;
    pixels.assign(size_t(w) * h, 0);
  }
};

// Draws an SVG with `zoom` pixels to the unit. Throws when it can't be read.
Picture Draw(const std::string& svg, double zoom);

// Repeats the pixel above or to the left where both look alike, since repetition packs well.
void Simplify(Picture& picture);

// Much smaller than pixels that are merely packed, but slower to read and a little blurred.
std::string EncodeWebP(const Picture& picture);

void SavePng(const Picture& picture, const std::string& file);
