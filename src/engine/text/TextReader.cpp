#include <utility>

#include "engine/base/Language.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/text/Lengths.h"
#include "engine/text/TextLayout.h"

namespace {

constexpr uint32_t kObject = 0xFFFC;    // stands for a sprite among characters
constexpr uint32_t kPicture = 0x20000;  // for an emoji, which breaks lines as ideographs do
constexpr uint32_t kWordGap = 0x200B;   // parts words where no spaces do
constexpr std::string_view kEllipsis = "…";

bool IsMark(uint32_t c) { return (c >= 0x300 && c <= 0x36F) || c == 0x3099 || c == 0x309A; }

bool IsIdeographic(uint32_t c) {
  return c >= 0x2E80 &&
         (c <= 0xD7FF || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFE30 && c <= 0xFE4F) ||
          (c >= 0xFF00 && c <= 0xFFEF) || (c >= 0x20000 && c <= 0x3FFFF));
}

bool MayBePicture(uint32_t c) { return (c > 0x2030 && c < 0x2C00) || c >= 0x1F000; }

// Hebrew, Arabic, and the smaller scripts that run like them.
bool RunsLeft(uint32_t c) {
  return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF) ||
         (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
}
// Their digits run to the right like all others.
bool IsArabicDigit(uint32_t c) { return (c >= 0x660 && c <= 0x669) || (c >= 0x6F0 && c <= 0x6F9); }

// In Thai, Lao, Burmese and Khmer no spaces part the words.
bool IsUnspaced(uint32_t c) {
  return (c >= 0xE00 && c < 0xF00) || (c >= 0x1000 && c < 0x10A0) || (c >= 0x1780 && c < 0x1800);
}

// Marks and joiners, which all fonts have, belong to the letter before.
bool BelongsToWord(uint32_t c) { return IsMark(c) || c == 0x200C || c == 0x200D; }

bool Among(uint32_t c, std::u32string_view set) { return set.find(char32_t(c)) != set.npos; }

// A line may break between ideographs, but not before closing punctuation or after opening
// punctuation. It may also break after a label in square brackets, as in "[Rare]Sword".
bool MayBreak(uint32_t before, uint32_t after) {
  if (before == kWordGap) return true;
  return (IsIdeographic(before) || IsIdeographic(after) || before == ']') && !IsMark(after) &&
         !Among(after, U"!),.:;?]}%'\"…’”·、。〉》」』】〕〗〞ー々！），．：；？］｝％～") &&
         !Among(before, U"([{'\"‘“〈《「『【〔〖〝（［｛");
}

struct Tag {
  std::string_view name, value;
  bool closing = false;
  size_t length = 0;  // 0: no tag
};

// "<color=red>", "</color=red>", "<sprite index=0/>"
Tag ParseTag(std::string_view text) {
  constexpr size_t kLongest = 256;
  size_t end = text.substr(0, kLongest).find_first_of("<>\n", 1);
  if (end == text.npos || text[end] != '>') return {};
  Tag tag{.length = end + 1};
  std::string_view inside = text.substr(1, end - 1);
  tag.closing = inside.starts_with('/');
  if (tag.closing) inside.remove_prefix(1);
  if (inside.ends_with('/')) inside.remove_suffix(1);
  tag.name = inside.substr(0, inside.find_first_of("= "));
  if (size_t equals = inside.find('='); equals != inside.npos) {
    tag.value = inside.substr(equals + 1);
    if (tag.value.size() > 1 && tag.value.front() == '"' && tag.value.back() == '"') {
      tag.value = tag.value.substr(1, tag.value.size() - 2);
    }
  }
  return tag;
}

bool ParseTagColor(std::string_view text, Color& color) {
  constexpr std::pair<std::string_view, uint32_t> kNames[] = {
      {"green", 0x5DC25C}, {"red", 0xF4655F}, {"yellow", 0xFFC536}, {"white", 0xFFFFFF}};
  for (auto& [name, rgb] : kNames) {
    if (text != name) continue;
    color = Color::Hex(rgb);
    return true;
  }
  return text.starts_with('#') && Parse(text, color);
}

}  // namespace

// Turns a text into characters in a row.
struct TextLayout::Reader {
  TextLayout& layout;
  const TextStyle& style = layout.style;
  Font* font = style.font;
  size_t count = 0;
  float x = 0;
  uint32_t previous = 0;
  Font* previousFont = nullptr;
  uint32_t labelClose = 0;  // ends the label in brackets that the text begins with

  void Add(uint32_t code, size_t offset) {
    const Font::Glyph& glyph = font->Find(code);
    // Ideographs aren't kerned. Looking for it would open their large font.
    if (glyph.font == previousFont && !IsIdeographic(code))
      x += glyph.font->Kerning(previous, code);
    Character& added = layout.characters[count++];
    added = {x, uint32_t(offset), uint16_t(glyph.index), uint8_t(glyph.font->Index())};
    added.newLine = code == '\n';
    added.space = code == ' ' || code == 0x3000;
    if (count == 1) labelClose = code == '[' ? ']' : code == U'【' ? U'】' : 0;
    if (labelClose && code == labelClose) {
      layout.labelEnd = count;
      labelClose = 0;
    }
    if (previous == ' ' || previous == 0x3000) {
      added.mayBreak = !added.space;
    } else if ((previous | code) >= 0x80 || previous == ']') {
      added.joined = IsMark(code);
      added.mayBreak = !added.space && MayBreak(previous, code);
    }
    x += glyph.advance;
    previous = code;
    previousFont = glyph.font;
  }

  void AddSprite(size_t index, size_t offset) {
    if (index >= style.sprites.size() || !style.sprites[index]) return;
    Character& added = layout.characters[count++];
    added = {x, uint32_t(offset), uint16_t(index), kSprite};
    added.mayBreak = previous == ' ';
    Vec2 extent = style.sprites[index]->size;
    x += extent.y > 0 ? kSpriteHeight * extent.x / extent.y : kSpriteHeight;
    previous = kObject;
    previousFont = nullptr;
  }

  // Chinese writes its ellipsis as two characters, which belong at half height.
  size_t AddChineseEllipsis(size_t offset) {
    Font* own = std::exchange(font, font->Find(U'中').font);
    for (size_t at : {size_t(0), kEllipsis.size()}) Add(U'…', offset + at);
    font = own;
    return 2 * kEllipsis.size();
  }

  // Adds the letter beyond ASCII, the word or the picture that begins the text, and returns its
  // length. Inside the loop over all letters this would slow down the others.
  [[gnu::noinline]] size_t AddWide(std::string_view text, size_t offset) {
    size_t length = 0;
    uint32_t code = Utf8::Next(text, length);
    if (code == Texts::kLiteralLess) code = '<';
    if (code == U'…' && text.substr(length).starts_with(kEllipsis))
      return AddChineseEllipsis(offset);
    // Latin letters, Greek, Cyrillic and ideographs stand by themselves.
    if (code >= 0x590 && !IsIdeographic(code)) {
      if (size_t whole = MayBePicture(code) ? AddPicture(text, offset) : 0) return whole;
      layout.runsBothWays |= RunsLeft(code);
      Font* owner = font->Find(code).font;
      if (!IsArabicDigit(code) && owner->IsShaped()) return AddWord(*owner, text, offset);
    }
    Add(code, offset);
    return length;
  }

  size_t AddPicture(std::string_view text, size_t offset) {
    auto& take = style.font->Set().takePicture;
    std::string_view rest = text;
    SpriteRef picture = take ? take(rest) : nullptr;
    if (!picture) return 0;
    const uint32_t before = previous;
    layout.style.sprites.push_back(std::move(picture));
    AddSprite(style.sprites.size() - 1, offset);
    layout.characters[count - 1].mayBreak |= before && MayBreak(before, kPicture);
    previous = kPicture;
    return text.size() - rest.size();
  }

  // Letters of one font that are placed together.
  struct Word {
    std::u32string letters;
    std::vector<uint32_t> offsets;  // in the text
    size_t length = 0;
  };

  Word ReadWord(const Font& owner, std::string_view text, size_t offset) const {
    Word word;
    for (size_t next = 0; next < text.size(); word.length = next) {
      const uint32_t code = Utf8::Next(text, next);
      const bool belongs = BelongsToWord(code) || font->Find(code).font == &owner;
      if (!belongs || IsArabicDigit(code)) break;
      word.letters += char32_t(code);
      word.offsets.push_back(uint32_t(offset + word.length));
    }
    return word;
  }

  size_t AddWord(Font& owner, std::string_view text, size_t offset) {
    const Word word = ReadWord(owner, text, offset);
    std::vector<bool> breaks(word.letters.size() + 1);
    if (IsUnspaced(word.letters[0]))
      for (size_t start : Language::WordStarts(word.letters)) breaks[start] = true;
    breaks[0] = previous == ' ' || (previous && MayBreak(previous, word.letters[0]));

    auto& glyphs = owner.Shape(word.letters);
    // There may be more of them than bytes.
    const size_t needed = count + glyphs.size() + text.size() - word.length + 1;
    if (layout.characters.size() < needed) layout.characters.resize(needed);
    const ShapedGlyph* before = nullptr;
    for (const ShapedGlyph& glyph : glyphs) {
      Character& added = layout.characters[count++];
      added = {x, word.offsets[glyph.letter], uint16_t(glyph.index), uint8_t(owner.Index())};
      layout.shifts.resize(count);
      layout.shifts.back() = glyph.shift;
      added.joined = before && glyph.letter == before->letter;
      added.mayBreak = breaks[glyph.letter] && !added.joined;
      x += glyph.advance;
      before = &glyph;
    }
    layout.style.spacing = 0;  // would tear the letters apart
    previous = word.letters.back();
    previousFont = nullptr;
    return word.length;
  }

  // Returns the length of the tag that the text begins with, or 0 when it is no tag but text.
  size_t ReadTag(std::string_view text, size_t offset) {
    Tag tag = ParseTag(text);
    if (!tag.length) return 0;
    if (tag.name == "sprite") {
      uint32_t index = 0;
      Utf8::ParseNumber(tag.value, index);
      AddSprite(index, offset);
      return tag.length;
    }
    Run run = layout.runs.back();
    if (run.first != count) run.start = run.indent;
    run.first = count;
    if (tag.name == "color") {
      SetColor(tag, run);
    } else if (tag.name == "b") {
      run.bold = !tag.closing;
      font = run.bold && style.bold ? style.bold : style.font;
    } else if (tag.name == "u") {
      run.underlined = !tag.closing;
    } else if (tag.name == "indent") {
      run.indent = 0;
      if (!tag.closing && Utf8::ParseNumber(tag.value, run.indent)) {
        run.start = run.indent = ClampLength(run.indent, 0);
      }
    } else if (tag.name == "link") {
      EndLink();
      run.link = tag.closing ? -1 : int(layout.links.size());
      if (!tag.closing) layout.links.push_back({std::string(tag.value), count, count});
    } else {
      return 0;
    }
    if (layout.runs.back().first != count) layout.runs.emplace_back();
    layout.runs.back() = run;
    return tag.length;
  }

  void SetColor(const Tag& tag, Run& run) {
    auto& open = layout.colors;
    if (Color color; !tag.closing && ParseTagColor(tag.value, color)) {
      open.push_back(color);
    } else if (tag.closing && !open.empty()) {
      open.pop_back();
    }
    run.colored = !open.empty();
    if (run.colored) run.color = open.back();
  }

  void EndLink() {
    if (int link = layout.runs.back().link; link >= 0) layout.links[link].end = count;
  }
};

void TextLayout::SetText(std::string_view text, const TextStyle& newStyle) {
  style = newStyle;
  style.size = ClampLength(style.size, 1);
  style.lineStep = ClampLength(style.lineStep, 0);
  style.spacing = ClampLength(style.spacing, -kLongest);
  style.ring = ClampLength(style.ring, 0);
  runs.assign(1, {});
  colors.clear();
  links.clear();
  lines.clear();
  shifts.clear();
  quadScale = 0;
  runsBothWays = false;
  labelEnd = 0;
  if (!style.font) {
    text = {};
    quads = {};
  }

  characters.resize(text.size() + 1);
  Reader reader{*this};
  for (size_t i = 0; i < text.size();) {
    const uint32_t code = uint8_t(text[i]);
    const size_t tag = code == '<' && style.rich ? reader.ReadTag(text.substr(i), i) : 0;
    if (tag > 0) {
      i += tag;
    } else if (code >= 0x80) {
      i += reader.AddWide(text.substr(i), i);
    } else {
      reader.Add(code, i++);
    }
  }
  reader.EndLink();
  characters.resize(reader.count + 1);
  characters.back() = {reader.x, uint32_t(text.size())};
  if (runsBothWays) FindDirections(text);
}

void TextLayout::FindDirections(std::string_view text) {
  Shaper* shaper = Shaper::Get();
  if (!shaper) return;
  std::u16string letters(CharacterCount(), kObject);
  for (size_t i = 0; i < letters.size(); ++i) {
    if (characters[i].font == kSprite) continue;
    size_t offset = characters[i].offset;
    uint32_t code = Utf8::Next(text, offset);
    if (code == Texts::kLiteralLess) code = '<';
    // Rare letters beyond 16 bits are replaced by any that run like them.
    letters[i] = code < 0x10000 ? char16_t(code) : RunsLeft(code) ? u'א' : u'a';
  }
  const std::u16string written = letters;
  std::vector<uint8_t> levels = shaper->FindLevels(letters);
  for (size_t i = 0; i < levels.size(); ++i) characters[i].level = levels[i];
  for (size_t i = 0; i < letters.size(); ++i) {
    if (letters[i] == written[i]) continue;
    characters[i].glyph =
        uint16_t(style.font->Set().At(characters[i].font)->Find(letters[i]).index);
  }
}
