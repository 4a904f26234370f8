#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// A page as its bundle holds it: compressed, and inside of that its pixels or a WebP picture.
struct PackedPage {
  std::string_view bytes;
  size_t size;  // of the content
  int width, height;
};

// Returns RGBA pixels with premultiplied alpha. Throws std::runtime_error when the page is damaged.
std::vector<uint8_t> DecodePage(const PackedPage& page);
