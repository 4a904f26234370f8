/*
 * Shapes text with HarfBuzz and finds its writing directions with ICU. `MakeShaper` gives the
 * factory, whose `Open` turns the bytes of a font file into a font that keeps its own buffer and
 * result between calls. `FindLevels` needs no font: it works on UTF-16 and changes the text it is
 * given, while shaping takes UTF-32.
 */
#include "engine/text/Shaper.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>

namespace {

// Positions are whole numbers in HarfBuzz, so a fine scale keeps the fractions: an advance of 8192
// comes out as 0.5 of the font size.
constexpr int kUnits = 1 << 14;  // to the font size

template <auto Free>
struct Freeing {
  template <class T>
  void operator()(T* each) const {
    Free(each);
  }
};

class FontRules : public ShapedFont {
 public:
  explicit FontRules(std::string content) : file(std::move(content)) {
    // The blob points into `file` and copies nothing, so the string must stay unchanged as long as
    // the font lives. Members are destroyed in reverse order, which is why `file` is declared
    // before `font`.
    hb_blob_t* blob = hb_blob_create(file.data(), unsigned(file.size()), HB_MEMORY_MODE_READONLY,
                                     nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    font.reset(hb_font_create(face));
    hb_font_set_scale(font.get(), kUnits, kUnits);
    // The font holds its own reference to the face, and the face to the blob, so these calls only
    // give up the local ones.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
  }

  // The result is the member `glyphs`, which the next call overwrites; copy what must last longer.
  const std::vector<ShapedGlyph>& Shape(std::u32string_view letters) override {
    hb_buffer_reset(buffer.get());
    hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const uint32_t*>(letters.data()),
                        int(letters.size()), 0, int(letters.size()));
    // Fills in direction, script and language only where they are unset, which the reset above has
    // made sure of for each string.
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(font.get(), buffer.get(), nullptr, 0);
    // They come from left to right.
    if (HB_DIRECTION_IS_BACKWARD(hb_buffer_get_direction(buffer.get())))
      hb_buffer_reverse(buffer.get());

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
    constexpr float kUnit = 1.f / kUnits;
    glyphs.resize(count);
    // After shaping, `codepoint` holds the glyph's index in the font, and `cluster` the index in
    // `letters` where its source begins. If letters 3 and 4 merge into one glyph, its cluster is
    // 3.
    for (unsigned i = 0; i < count; ++i)
      glyphs[i] = {infos[i].codepoint,
                   infos[i].cluster,
                   float(places[i].x_advance) * kUnit,
                   {float(places[i].x_offset) * kUnit, float(places[i].y_offset) * kUnit}};
    return glyphs;
  }

 private:
  std::string file;
  std::unique_ptr<hb_font_t, Freeing<hb_font_destroy>> font;
  std::unique_ptr<hb_buffer_t, Freeing<hb_buffer_destroy>> buffer{hb_buffer_create()};
  std::vector<ShapedGlyph> glyphs;
};

class Rules : public Shaper {
 public:
  std::unique_ptr<ShapedFont> Open(std::string file) override {
    return std::make_unique<FontRules>(std::move(file));
  }

  std::vector<uint8_t> FindLevels(std::u16string& text) override {
    const int32_t size = int32_t(text.size());
    // One entry more than the text has: the last is the level of the paragraph. If ICU fails, all
    // stay 0 and the text is left as it was.
    std::vector<uint8_t> levels(text.size() + 1);
    std::unique_ptr<UBiDi, Freeing<ubidi_close>> directions(ubidi_open());
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(directions.get(), text.data(), size, BaseLevel(text), nullptr, &error);
    const UBiDiLevel* found = ubidi_getLevels(directions.get(), &error);
    if (U_FAILURE(error)) return levels;
    std::copy(found, found + size, levels.begin());
    levels.back() = ubidi_getParaLevel(directions.get());
    // Odd levels run from right to left, where "(" has to be drawn as ")". This waits until ICU is
    // done, since `ubidi_setPara` keeps a pointer to the text.
    for (size_t i = 0; i < text.size(); ++i)
      if (levels[i] % 2) text[i] = char16_t(u_charMirror(text[i]));
    return levels;
  }

 private:
  // What is kept apart from its surroundings doesn't decide which way they run, unless there are
  // none.
  static UBiDiLevel BaseLevel(const std::u16string& text) {
    constexpr char16_t kOpening = 0x2068, kClosing = 0x2069;
    // In a text of 5 units that starts with the opening mark, the first closing mark must be at
    // index 4. Without a closing mark `find` gives `npos`, which passes too.
    bool isAlone = text.starts_with(kOpening) && text.find(kClosing) >= text.size() - 1;
    if (!isAlone) return UBIDI_DEFAULT_LTR;
    // Unlike the default above, this call looks inside the isolate for the first strong letter.
    // The comparison gives level 1 for right to left, otherwise 0.
    return ubidi_getBaseDirection(text.data(), int32_t(text.size())) == UBIDI_RTL;
  }
};

}  // namespace

extern "C" Shaper* MakeShaper() { return new Rules; }
