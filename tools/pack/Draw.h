#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"

struct Picture {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;  // bytes r, g, b, a; alpha multiplied in
  Vec2 size;                     // as designed
  Vec2 origin;                   // of the drawing's coordinates, in it, from its lower left corner

  void Resize(int w, int h) {
    width = w;
    height = h;
    pixels.assign(size_t(w) * h, 0);
  }
};

// Draws an SVG with `zoom` pixels to the unit. Throws when it can't be read.
Picture Draw(const std::string& svg, double zoom);

void SavePng(const Picture& picture, const std::string& file);
