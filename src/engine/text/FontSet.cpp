/*
 * Reads font files piece by piece through FreeType and turns characters into glyph indices,
 * advances, kerning and pictures in an atlas. FreeType reads by way of Font::Read and Piece; a
 * piece that hasn't come is noted in `late`, and as long as that set isn't empty, what was read
 * counts as unreliable and isn't kept as a final glyph or picture. Poll asks for such pieces again
 * and raises LettersCame once a font has what it lacked. Glyph data outlives a closed file,
 * whereas pictures live in strikes that must be forgotten together with the atlas.
 */
#include "engine/text/FontSet.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {

// The stroker needs outlines, which embedded bitmaps lack, and unhinted shapes agree with the
// unscaled advances of OwnGlyph.
constexpr FT_Int32 kLoadFlags = FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING;

// Converts to 1/64 pixel within the limits. NaN becomes `least`.
int Fixed(float pixels, float least, float most) {
  // Adding a half rounds to the nearest step: 12.3 pixels are 787.2 steps and become 787.
  return int((pixels > least ? std::min(pixels, most) : least) * 64 + 0.5f);
}

// Controls, joiners, direction marks and what goes with emoji: they take no room.
bool IsInvisible(uint32_t c) {
  return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0xAD || c == 0x20E3 ||
         (c >= 0x200B && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) ||
         (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF ||
         (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0000 && c <= 0xE01FF);
}

// Two of these make the flag of a country, which shows its letters.
bool IsFlagLetter(uint32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }

}  // namespace

Font::Font(FontSet& set, size_t index, std::string name, Load load)
    : set(set), index(index), name(std::move(name)), load(std::move(load)) {}

Font::~Font() { Close(); }

FT_FaceRec_* Font::Face() {
  // With pieces missing, opening would fail again, so it waits for TakeLatePieces. A file that is
  // complete but unreadable stays marked as open and isn't tried at every call.
  if (!isOpen && late.empty()) Open();
  if (face) lastUse = Time::Real();
  return face;
}

void Font::CloseFace() {
  if (face) FT_Done_Face(std::exchange(face, nullptr));
  isOpen = false;
}

// Gives back the memory of the file, but not `glyphs` and `kerning`, so known characters don't
// open it again.
void Font::Close() {
  CloseFace();
  pieces.clear();
  rules.reset();
}

void Font::Open() {
  isOpen = true;
  lastUse = Time::Real();
  // Stands in when the font doesn't tell; being nonzero, it also keeps CapHeight from opening the
  // file each time.
  capHeight = 0.7f;
  stream = std::make_unique<FT_StreamRec>();
  stream->size = 0x7FFFFFFF;  // unknown
  stream->descriptor.pointer = this;
  stream->read = [](FT_Stream from, unsigned long offset, uint8_t* to,
                    unsigned long count) -> unsigned long {
    return static_cast<Font*>(from->descriptor.pointer)->Read(offset, to, count);
  };
  FT_Open_Args source{};
  source.flags = FT_OPEN_STREAM;
  source.stream = stream.get();
  if (FT_Open_Face(set.library, &source, 0, &face)) {
    face = nullptr;
    if (late.empty()) Log::Warning("font {} can't be read", name);
  }
  // Even a face that opened may rest on missing data, so it is closed, and Face opens it afresh
  // later.
  if (!late.empty()) return CloseFace();
  if (!face) return;
  auto* table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
  // From font units to parts of the font size: 1434 of 2048 units give 0.7.
  if (table && table->sCapHeight > 0) capHeight = float(table->sCapHeight) / face->units_per_EM;
}

const std::string* Font::Piece(size_t index) {
  auto known = pieces.find(index);
  if (known != pieces.end()) return &known->second;
  auto loaded = load(index);
  if (loaded) return &(pieces[index] = std::move(*loaded));
  // Not stored in `pieces`, so the next request asks `load` again. The end of the file is stored,
  // as an empty piece.
  late.insert(index);
  return nullptr;
}

// A read may span pieces: 1000 bytes from offset 65000 take 536 from piece 0 and 464 from piece 1.
// With a piece missing it returns 0, which FreeType takes as a failure. For a count of 0,
// FreeType's test of a seek, 0 means success.
size_t Font::Read(size_t offset, uint8_t* to, size_t count) {
  size_t done = 0;
  bool isWhole = true;
  while (done < count) {
    const size_t start = (offset + done) % kPieceSize;
    size_t length = std::min(count - done, kPieceSize - start);
    if (const std::string* piece = Piece((offset + done) / kPieceSize)) {
      // The file ends here, so fewer bytes than asked for are returned.
      if (piece->size() <= start) break;
      length = piece->copy(reinterpret_cast<char*>(to) + done, length, start);
    } else {
      isWhole = false;  // goes on, so that all missing pieces come at once
    }
    done += length;
  }
  return isWhole ? done : 0;
}

bool Font::LoadRules() {
  if (rules) return true;
  Shaper* shaper = Shaper::Get();
  if (!shaper) return false;
  std::string file;
  // Shaping needs the whole file. Missing pieces are passed over so that all are requested at
  // once; since an empty piece ends the loop, `load` must give one behind the end even then.
  for (size_t index = 0;; ++index) {
    const std::string* piece = Piece(index);
    if (piece && piece->empty()) break;
    if (piece) file += *piece;
  }
  if (late.empty()) rules = shaper->Open(std::move(file));
  return late.empty();
}

bool Font::TakeLatePieces() {
  if (late.empty()) return false;
  // Piece puts those that still haven't come back into `late`.
  for (size_t piece : std::exchange(late, {})) Piece(piece);
  if (late.empty()) Face();  // which may need further ones
  return late.empty();
}

const Font::Glyph& Font::LookUpGlyph(uint32_t character) {
  Glyph& glyph = glyphs[character];
  glyph = {this, 0, 0};
  if (IsInvisible(character)) {
    // The glyph of a space, but with an advance of 0.
    glyph.index = Find(' ').index;
    return glyph;
  }
  // 0x1F1E9 becomes 'D', three letters after 'A'.
  if (IsFlagLetter(character)) return glyph = Find('A' + character - 0x1F1E6);
  glyph = OwnGlyph(character);
  bool isUnsure = !face, isLate = !late.empty();
  auto takeFrom = [&](Font* other) {
    // An earlier font comes first, so while it is incomplete no later one may take the character.
    if (isLate) return;
    Glyph found = other->OwnGlyph(character);
    if (found.index) glyph = found;
    isUnsure |= !other->face;
    isLate = !other->late.empty();
  };
  for (size_t i = index + 1; i < set.Size() && !glyph.index; ++i)
    if (!set.At(i)->isFallback) takeFrom(set.At(i));
  if (!glyph.index && set.fallbackFor)
    if (Font* fallback = set.fallbackFor(character)) takeFrom(fallback);
  // Index 0 is kept as the answer only when the fonts asked could all be read; otherwise one of
  // them might still have the character.
  if (!isLate && (glyph.index || !isUnsure)) return glyph;
  // The next text looks for the character again. Until a late one has come, its place is empty.
  static Glyph missing;
  // Emptying the entry makes Find search again. The result is shared, so it holds until the next
  // such character.
  missing = std::exchange(glyph, {});
  // A late space itself must not ask for the space, or this would never end.
  if (isLate && character != ' ') missing = Find(' ');
  return missing;
}

Font::Glyph Font::OwnGlyph(uint32_t character) {
  if (!Face()) return {this, 0, 0};
  FT_UInt found = FT_Get_Char_Index(face, character);
  FT_Fixed advance = 0;
  FT_Get_Advance(face, found, FT_LOAD_NO_SCALE, &advance);
  return {this, found, float(advance) / face->units_per_EM};
}

// IsShaped must have returned true before, since that loads `rules`. Noting the use keeps
// CloseIdleFonts from dropping them.
const std::vector<ShapedGlyph>& Font::Shape(std::u32string_view letters) {
  lastUse = Time::Real();
  return rules->Shape(letters);
}

float Font::LookUpKerning(uint32_t left, uint32_t right) {
  if (!Face() || !FT_HAS_KERNING(face)) return 0;
  FT_Vector kerning{};
  FT_Get_Kerning(face, Find(left).index, Find(right).index, FT_KERNING_UNSCALED, &kerning);
  return float(kerning.x) / face->units_per_EM;
}

void GlyphStrike::Make(uint32_t index, GlyphPicture& picture) {
  FT_Face face = font->Face();
  FT_Glyph glyph;
  // At 72 dpi a point is a pixel, so `size` passes as it is.
  const bool isLoaded = face && !FT_Set_Char_Size(face, size, size, 72, 72) &&
                        !FT_Load_Glyph(face, index, kLoadFlags);
  // Left false while pieces are missing, so that the next access tries again. Any other failure
  // counts as made, with no page, and isn't repeated.
  picture.made = font->late.empty();
  if (!isLoaded || !picture.made || FT_Get_Glyph(face->glyph, &glyph)) return;
  FT_Stroker stroker;
  if (ring && !FT_Stroker_New(font->Set().library, &stroker)) {
    FT_Stroker_Set(stroker, ring, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // `true` frees the plain glyph and puts the stroked one in its place; FT_Glyph_To_Bitmap below
    // does the same, so one FT_Done_Glyph is enough.
    FT_Glyph_Stroke(&glyph, stroker, true);
    FT_Stroker_Done(stroker);
  }
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = drawn->bitmap;
    if (bitmap.width && bitmap.rows) {
      int width = int(bitmap.width), height = int(bitmap.rows);
      auto place = font->Set().atlas.Add(width, height, bitmap.buffer, bitmap.pitch);
      picture.page = place.page;
      picture.uv = place.uv;
      // Includes the clear pixel that the atlas puts on each side: left 2, top 10, 8 by 10 pixels
      // become {1, -1, 10, 12}.
      picture.area = {float(drawn->left - 1), float(drawn->top - height - 1), float(width + 2),
                      float(height + 2)};
    }
  }
  FT_Done_Glyph(glyph);
}

FontSet::FontSet() { FT_Init_FreeType(&library); }

FontSet::~FontSet() {
  // Faces belong to the library, so they must be closed before it.
  fonts.clear();
  FT_Done_FreeType(library);
}

Font* FontSet::Add(std::string name, Font::Load load) {
  // The index is the font's place in the list, from which LookUpGlyph goes on to later fonts.
  fonts.push_back(std::make_unique<Font>(*this, fonts.size(), std::move(name), std::move(load)));
  return fonts.back().get();
}

Font* FontSet::AddFallback(std::string name, Font::Load load, bool isShaped) {
  Font* added = Add(std::move(name), std::move(load));
  added->isFallback = true;
  added->isShaped = isShaped;
  return added;
}

Font* FontSet::Find(std::string_view name) const {
  for (auto& font : fonts) {
    if (font->Name() == name) return font.get();
  }
  return nullptr;
}

void FontSet::SetPixelScale(float scale) {
  // Written this way round, the test also refuses NaN.
  if (!(scale > 0) || scale == pixelScale) return;
  pixelScale = scale;
  ForgetPictures();
}

GlyphStrike& FontSet::Strike(Font* font, float size, float ring) {
  // Sizes that round to the same 1/64 pixel share a strike.
  int wholeSize = Fixed(size, 1, kLargestSize), wholeRing = Fixed(ring, 0, kLargestSize / 4);
  return strikes.try_emplace({font, wholeSize, wholeRing}, font, wholeSize, wholeRing)
      .first->second;
}

void FontSet::Tidy() {
  if (atlas.Full()) ForgetPictures();
}

// Strikes hold places in the atlas, so neither may be cleared without the other.
void FontSet::ForgetPictures() {
  strikes.clear();
  atlas.Clear();
}

void FontSet::CloseIdleFonts() {
  constexpr double kIdleSeconds = 30;
  for (auto& font : fonts)
    if (font->late.empty() && (font->isOpen || font->rules) &&
        Time::Real() - font->lastUse >= kIdleSeconds)
      font->Close();
}

void FontSet::Poll() {
  bool hasNew = false;
  // `|=` calls TakeLatePieces for each font even after one has returned true, and the texts are
  // then laid out once for all of them.
  for (auto& font : fonts) hasNew |= font->TakeLatePieces();
  if (hasNew) LettersCame();
}

FontSet& Fonts() {
  static FontSet fonts;
  return fonts;
}
