// Decodes pages for the game on a thread of its own. It is a program of its own, too, because
// threads of a page share memory only where the host sends special headers.
#include <emscripten.h>

#include <exception>

#include "engine/assets/Compress.h"
#include "engine/assets/PageDecoder.h"

static std::vector<uint8_t> pixels;

// What the decompressor keeps is allocated first, so that all memory behind it serves every page.
static const bool isReady = (Decompress({}, pixels, 0), true);

// Returns the pixels, which stay until they are dropped, or nullptr when the page is damaged.
extern "C" EMSCRIPTEN_KEEPALIVE const uint8_t* DecodePage(const char* packed, size_t packedSize,
                                                          size_t size, int width, int height) {
  try {
    pixels = DecodePage({{packed, packedSize}, size, width, height});
  } catch (const std::exception&) {
  }
  return pixels.empty() ? nullptr : pixels.data();
}

extern "C" EMSCRIPTEN_KEEPALIVE void DropPixels() { pixels = {}; }
