// Lets the page's game use the shaper, which is a program of its own and has its own memory.
#include <emscripten.h>

#include "engine/text/Shaper.h"

extern "C" Shaper* MakeShaper();

static Shaper* const shaper = MakeShaper();
static const std::vector<ShapedGlyph>* glyphs;
static std::vector<uint8_t> levels;

extern "C" {

EMSCRIPTEN_KEEPALIVE ShapedFont* OpenFont(const char* file, size_t size) {
  return shaper->Open({file, size}).release();
}
EMSCRIPTEN_KEEPALIVE void CloseFont(ShapedFont* font) { delete font; }

// Returns how many glyphs there are.
EMSCRIPTEN_KEEPALIVE size_t Shape(ShapedFont* font, const char32_t* letters, size_t count) {
  glyphs = &font->Shape({letters, count});
  return glyphs->size();
}
EMSCRIPTEN_KEEPALIVE const ShapedGlyph* Glyphs() { return glyphs->data(); }

EMSCRIPTEN_KEEPALIVE const uint8_t* FindLevels(char16_t* text, size_t size) {
  std::u16string letters(text, size);
  levels = shaper->FindLevels(letters);
  letters.copy(text, size);
  return levels.data();
}
}
