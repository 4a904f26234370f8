#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Shaper.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StreamRec_;
class FontSet;

// An array with gaps: only blocks in use take memory.
template <class T>
class SparseArray {
 public:
  T& operator[](size_t index) {
    size_t block = index / kBlock;
    if (block >= blocks.size()) blocks.resize(block + 1);
    if (!blocks[block]) blocks[block] = std::make_unique<T[]>(kBlock);
    return blocks[block][index % kBlock];
  }

 private:
  static constexpr size_t kBlock = 128;
  std::vector<std::unique_ptr<T[]>> blocks;
};

// One typeface. Lengths are parts of the font size.
class Font {
 public:
  // Gives a piece of the file by its index, which is empty behind the end, or none while it is
  // still to come. A large font takes only the memory of the pieces that its glyphs in use lie in.
  using Load = std::function<std::optional<std::string>(size_t piece)>;
  static constexpr size_t kPieceSize = 64 << 10;

  struct Glyph {
    Font* font = nullptr;  // the one that has the character
    uint32_t index = 0;
    float advance = 0;
  };

  Font(FontSet& set, size_t index, std::string name, Load load);
  ~Font();

  const std::string& Name() const { return name; }
  FontSet& Set() const { return set; }
  size_t Index() const { return index; }
  // Whether its letters join, stack or change places, so that `Shape` must place them. False while
  // what that takes is still to come.
  bool IsShaped() { return isShaped && LoadRules(); }
  float CapHeight() {
    if (capHeight == 0) Open();
    return capHeight;
  }

  // A character that this font lacks comes from the fonts added after it, or else from the fallback
  // font for that character.
  const Glyph& Find(uint32_t character) {
    const Glyph& known = glyphs[character];
    return known.font ? known : LookUpGlyph(character);
  }
  const std::vector<ShapedGlyph>& Shape(std::u32string_view letters);
  // What is added to the distance between two neighbours that both come from this font.
  float Kerning(uint32_t left, uint32_t right) {
    if ((left | right) >= kAscii) return LookUpKerning(left, right);
    float& known = kerning[left * kAscii + right];
    return known < kUnknown ? known : known = LookUpKerning(left, right);
  }

 private:
  friend class FontSet;
  friend class GlyphStrike;
  static constexpr uint32_t kAscii = 128;
  static constexpr float kUnknown = 1e9f;

  // Opens the file when it is needed. nullptr when it can't be read.
  FT_FaceRec_* Face();
  void Open();
  void Close();
  void CloseFace();
  // Returns nullptr while the piece is still to come.
  const std::string* Piece(size_t index);
  // Returns how many bytes there were.
  size_t Read(size_t offset, uint8_t* to, size_t count);
  bool LoadRules();
  // Returns whether all pieces that were missing have come since the last call.
  bool TakeLatePieces();
  Glyph OwnGlyph(uint32_t character);  // with index 0 when the font lacks it
  const Glyph& LookUpGlyph(uint32_t character);
  float LookUpKerning(uint32_t left, uint32_t right);

  FontSet& set;
  size_t index;
  std::string name;
  Load load;
  bool isFallback = false, isShaped = false, isOpen = false;
  double lastUse = 0;  // of the file
  std::map<size_t, std::string> pieces;
  std::set<size_t> late;  // pieces that are still to come; until then, what is read may be wrong
  std::unique_ptr<FT_StreamRec_> stream;  // through which the library reads them
  FT_FaceRec_* face = nullptr;
  float capHeight = 0;  // known once the file has been opened
  SparseArray<Glyph> glyphs;
  std::vector<float> kerning = std::vector<float>(kAscii * kAscii, kUnknown);
  std::unique_ptr<ShapedFont> rules;
};

struct GlyphPicture {
  Rect area;  // in device pixels, from the pen's place on the baseline
  Rect uv;
  int page = -1;  // of the atlas; none: nothing to draw
  bool made = false;
};

// The glyphs of a font at one size, plain or as the ring around them; both in 1/64 pixel.
class GlyphStrike {
 public:
  GlyphStrike(Font* font, int size, int ring) : font(font), size(size), ring(ring) {}
  const GlyphPicture& operator[](uint32_t glyph) {
    GlyphPicture& picture = pictures[glyph];
    if (!picture.made) Make(glyph, picture);
    return picture;
  }

 private:
  void Make(uint32_t glyph, GlyphPicture& picture);

  Font* font;
  int size, ring;
  SparseArray<GlyphPicture> pictures;
};

class FontSet {
 public:
  // Device pixels; larger glyphs are enlarged pictures of this size.
  static constexpr float kLargestSize = 256;

  FontSet();
  ~FontSet();
  FontSet(const FontSet&) = delete;
  FontSet& operator=(const FontSet&) = delete;

  // The file is loaded when the first character is asked of it.
  Font* Add(std::string name, Font::Load load);
  // A font that is asked only for the characters that `fallbackFor` assigns to it.
  Font* AddFallback(std::string name, Font::Load load, bool isShaped = false);
  // Runs when letters have come that a text had to do without, so that all texts must be laid out
  // again.
  static inline Signal<> LettersCame;
  // Returns the font for a character that the ordinary fonts lack, or nullptr.
  std::function<Font*(uint32_t character)> fallbackFor;
  // Returns the picture that a text begins with, such as an emoji, and takes it off. None: nullptr.
  std::function<SpriteRef(std::string_view& text)> takePicture;
  // nullptr when there is none of this name.
  Font* Find(std::string_view name) const;
  Font* At(size_t index) const { return fonts[index].get(); }
  size_t Size() const { return fonts.size(); }

  // Device pixels to a canvas unit. Changes how sharp glyphs are, never where they stand.
  void SetPixelScale(float scale);
  float PixelScale() const { return pixelScale; }

  GlyphAtlas& Atlas() { return atlas; }
  // Sizes in device pixels. Valid until the next call of `Tidy` or `ForgetPictures`.
  GlyphStrike& Strike(Font* font, float size, float ring);
  // Forgets all pictures when the atlas is full.
  void Tidy();
  void ForgetPictures();
  // Closes the files that nothing has been read from for a while. What is known of their glyphs
  // stays, so most texts can do without them.
  void CloseIdleFonts();
  // Call this once a frame.
  void Poll();

 private:
  friend class Font;
  friend class GlyphStrike;

  FT_LibraryRec_* library = nullptr;
  std::vector<std::unique_ptr<Font>> fonts;
  std::map<std::tuple<Font*, int, int>, GlyphStrike> strikes;  // by font, size and ring
  GlyphAtlas atlas;
  float pixelScale = 1;
};

// The fonts of the game.
FontSet& Fonts();
