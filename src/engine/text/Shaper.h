#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

// A glyph where the rules of its font place it. Lengths are parts of the font size.
struct ShapedGlyph {
  uint32_t index = 0;
  uint32_t letter = 0;  // the first of the letters that it shows
  float advance = 0;
  Vec2 shift;  // from the pen
};

class ShapedFont {
 public:
  virtual ~ShapedFont() = default;
  // Returns the glyphs of letters in one script, in reading order. They stay until the next call.
  virtual const std::vector<ShapedGlyph>& Shape(std::u32string_view letters) = 0;
};

// Knows how letters join, stack and change places, and which way they run. This part of the program
// is a module in `shaper/`, which is loaded when the first text needs it.
class Shaper {
 public:
  // Returns nullptr while there is none: then each letter stands by itself.
  static Shaper* Get();

  virtual ~Shaper() = default;
  virtual std::unique_ptr<ShapedFont> Open(std::string file) = 0;
  // Returns the embedding level of each character, which is odd where the text runs to the left,
  // and after the last one that of the whole text. Puts in the mirrored brackets that go there.
  virtual std::vector<uint8_t> FindLevels(std::u16string& text) = 0;
};
