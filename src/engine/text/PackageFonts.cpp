/*
 * Sets up a font set to draw from the package: four named fonts, a function that finds a fallback
 * font for a character, and one that takes an emoji off the front of a text. Only loaders and
 * functions are handed over here. The ranges of the fallback fonts and the list of emoji are read
 * when first needed and then kept inside the functions.
 */
#include "engine/text/PackageFonts.h"

#include <fmt/core.h>

#include <algorithm>
#include <sstream>
#include <unordered_map>

#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/base/Utf8.h"
#include "engine/text/FontSet.h"

namespace {

struct FallbackRange {
  uint32_t first = 0, last = 0;
  std::string font;
  bool isShaped = false;
};

Font::Load FromPackage(std::string name) {
  // An empty string means that the package lists no such piece, nullopt that it is listed but its
  // data isn't there.
  return [name](size_t piece) -> std::optional<std::string> {
    std::string key = fmt::format("{}.{}", name, piece);
    const Manifest::Asset* asset = Assets::Current().Find(key);
    if (!asset) return "";
    if (!Assets::IsThere(*asset)) return std::nullopt;
    return Assets::Read(key);
  };
}

// The file lists them in ascending order.
std::vector<FallbackRange> ReadFallbackRanges() {
  // One line holds two hexadecimal numbers, a name without spaces and 0 or 1. Reading ends at the
  // first line that doesn't fit this.
  std::vector<FallbackRange> ranges;
  if (!Assets::Current().Find("FallbackFonts")) return ranges;
  std::istringstream lines(Assets::Read("FallbackFonts"));
  for (FallbackRange range;
       lines >> std::hex >> range.first >> range.last >> range.font >> range.isShaped;)
    ranges.push_back(range);
  return ranges;
}

constexpr std::string_view kJoiner = "\u200D", kSelector = "\uFE0F";

// What follows an emoji to vary it: the selector, tones of skin, and the tags of a region's flag.
bool VariesEmoji(char32_t c) {
  return c == 0xFE0F || (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F);
}

// The pictures of emoji lie on sheets, in rows of ten.
struct EmojiSheets {
  static constexpr size_t kColumns = 10;
  std::unordered_map<std::string, size_t> places;

  void Read() {
    if (!Assets::Current().Find("Emoji")) return;
    std::istringstream lines(Assets::Read("Emoji"));
    // The place is the number of different lines before, so the order must match the sheets. A
    // repeated line takes no place.
    for (std::string emoji; std::getline(lines, emoji);) places.emplace(emoji, places.size());
  }

  // The longest emoji with a picture counts, so that a joined one without any falls into its parts.
  SpriteRef Take(std::string_view& text) {
    if (places.empty()) Read();
    std::string emoji;
    auto found = places.end();
    size_t length = 0;
    for (size_t at = 0, next = 0; at < text.size(); at = next) {
      const bool isVaried = VariesEmoji(Utf8::Next(text, next));
      std::string_view part = text.substr(at, next - at);
      // Another emoji begins here, unless a joiner ties it to the one before.
      if (at > 0 && !isVaried && part != kJoiner && !emoji.ends_with(kJoiner)) break;
      // Tones, tags and selectors stay out of the key, so a toned hand shows the plain one's
      // picture. `length` still covers them.
      if (!isVaried) emoji += part;
      auto known = isVaried ? places.find(emoji + std::string(kSelector)) : places.end();
      if (known == places.end()) known = places.find(emoji);
      // A joined emoji may yet be found further on. For woman, joiner, laptop, 4 bytes are taken
      // if only the woman is known, and 11 if the whole is.
      if (known == places.end()) continue;
      found = known;
      length = next;
    }
    if (found == places.end()) return nullptr;
    text.remove_prefix(length);
    // Without this the next part would begin with a stray joiner.
    if (text.starts_with(kJoiner)) text.remove_prefix(kJoiner.size());
    return PictureAt(found->second);
  }

  static SpriteRef PictureAt(size_t place) {
    constexpr size_t kToSheet = kColumns * kColumns;
    SpriteRef sheet = Assets::Sprite(fmt::format("emoji-{}", place / kToSheet));
    if (!sheet) return nullptr;
    // A copy, because the sheet is shared. Place 237 is on sheet 2, in row 3 and column 7.
    auto picture = std::make_shared<SpriteData>(*sheet);
    const Vec2 size = picture->uv.Size() / float(kColumns);
    const size_t row = place % kToSheet / kColumns, column = place % kColumns;
    picture->uv = {picture->uv.x + float(column) * size.x, picture->uv.y + float(row) * size.y,
                   size.x, size.y};
    return picture;
  }
};

}  // namespace

void AddPackageFonts(FontSet& fonts) {
  for (const char* name : {"vale-text", "vale-bold", "vale-cjk", "noto-chinese"})
    if (!fonts.Find(name)) fonts.Add(name, FromPackage(name));

  // Refers to the set that stores it, so the set must stay where it is.
  fonts.fallbackFor = [&fonts,
                       ranges = std::vector<FallbackRange>()](uint32_t character) mutable -> Font* {
    if (ranges.empty()) ranges = ReadFallbackRanges();
    // Finds the first range that doesn't end before the character, which may still lie in the gap
    // before it: with 10-1F and 30-3F, 25 finds the second and gets no font.
    auto range = std::ranges::lower_bound(ranges, character, {}, &FallbackRange::last);
    if (range == ranges.end() || character < range->first) return nullptr;
    Font* known = fonts.Find(range->font);
    return known ? known
                 : fonts.AddFallback(range->font, FromPackage(range->font), range->isShaped);
  };
  fonts.takePicture = [sheets = EmojiSheets()](std::string_view& text) mutable {
    return sheets.Take(text);
  };
}
