/*
 * Shapes text through C functions that know a font by an integer handle, opened and closed with
 * its PageFont. Shaper::Get returns nullptr and asks for loading until WebShaperLoaded has set
 * isLoaded, so callers have to ask again; that call also tells FontSet.
 */
#include "engine/text/Shaper.h"

#include <emscripten.h>

#include "engine/text/FontSet.h"

extern "C" {
void WebLoadShaper();
int WebOpenFont(const char* file, size_t size);
void WebCloseFont(int font);
size_t WebShape(int font, const char32_t* letters, size_t count);
void WebTakeGlyphs(ShapedGlyph* glyphs, size_t size);
void WebFindLevels(char16_t* text, size_t size, uint8_t* levels);
}

namespace {

bool isLoaded = false;

class PageFont : public ShapedFont {
 public:
  explicit PageFont(const std::string& file) : font(WebOpenFont(file.data(), file.size())) {}
  ~PageFont() override { WebCloseFont(font); }

  const std::vector<ShapedGlyph>& Shape(std::u32string_view letters) override {
    // WebShape goes first, since its count sizes the buffer that WebTakeGlyphs fills. The result
    // is the font's own vector, which the next Shape overwrites.
    glyphs.resize(WebShape(font, letters.data(), letters.size()));
    WebTakeGlyphs(glyphs.data(), glyphs.size() * sizeof(ShapedGlyph));
    return glyphs;
  }

 private:
  int font;
  std::vector<ShapedGlyph> glyphs;
};

class PageShaper : public Shaper {
 public:
  std::unique_ptr<ShapedFont> Open(std::string file) override {
    return std::make_unique<PageFont>(file);
  }
  std::vector<uint8_t> FindLevels(std::u16string& text) override {
    std::vector<uint8_t> levels(text.size() + 1);
    WebFindLevels(text.data(), text.size(), levels.data());
    return levels;
  }
};

}  // namespace

Shaper* Shaper::Get() {
  static PageShaper shaper;
  if (isLoaded) return &shaper;
  WebLoadShaper();
  return nullptr;
}

extern "C" EMSCRIPTEN_KEEPALIVE void WebShaperLoaded() {
  isLoaded = true;
  FontSet::LettersCame();
}
