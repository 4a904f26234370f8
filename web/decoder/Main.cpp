// Decodes pages for the game on a thread of its own. It is a program of its own, too, because
// threads of a page share memory only where the host sends special headers.
#include <emscripten.h>

#include <exception>

#include "engine/assets/PageDecoder.h"

// Returns the pixels, which stay until the next call, or nullptr when the page is damaged.
extern "C" EMSCRIPTEN_KEEPALIVE const uint8_t* DecodePage(const char* packed, size_t packedSize,
                                                          size_t size, int width, int height) {
  static std::vector<uint8_t> pixels;
  pixels = {};
  try {
    pixels = DecodePage({{packed, packedSize}, size, width, height});
  } catch (const std::exception&) {
  }
  return pixels.empty() ? nullptr : pixels.data();
}
