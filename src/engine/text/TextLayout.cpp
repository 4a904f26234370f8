#include "engine/text/TextLayout.h"

#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"

namespace {

constexpr uint32_t kObject = 0xFFFC;  // stands for a sprite among characters

// Tolerance, so that a text fits the box that was measured for it in spite of rounding.
constexpr float kTolerance = 0.01f;

// Lengths are clamped to this, and NaN becomes the minimum.
constexpr float kLongest = 1e5f;

float ClampLength(float length, float least) {
  return length > least ? std::min(length, kLongest) : least;
}

bool IsMark(uint32_t c) {
  return (c >= 0x300 && c <= 0x36F) || c == 0xE31 || (c >= 0xE33 && c <= 0xE3A) ||
         (c >= 0xE47 && c <= 0xE4E) || c == 0x3099 || c == 0x309A;
}

bool IsThaiTone(uint32_t c) { return c >= 0xE48 && c <= 0xE4D; }
bool IsThaiUpperVowel(uint32_t c) { return c == 0xE31 || (c >= 0xE34 && c <= 0xE37) || c == 0xE47; }

bool IsIdeographic(uint32_t c) {
  return c >= 0x2E80 &&
         (c <= 0xD7FF || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFE30 && c <= 0xFE4F) ||
          (c >= 0xFF00 && c <= 0xFFEF) || (c >= 0x20000 && c <= 0x3FFFF));
}

bool Among(uint32_t c, std::u32string_view set) { return set.find(char32_t(c)) != set.npos; }

// A line may break between ideographs, but not before closing punctuation or after opening
// punctuation. It may also break after a label in square brackets, as in "[Rare]Sword".
bool MayBreak(uint32_t before, uint32_t after) {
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
struct TextLayout::Shaper {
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
    added = {x, glyph.index, uint32_t(offset), uint8_t(glyph.font->Index())};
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
      added.raised = IsThaiTone(code) && IsThaiUpperVowel(previous);
      // The Thai vowel sara am puts a ring over the previous character, so a tone mark there is
      // raised.
      if (code == 0xE33 && IsThaiTone(previous)) layout.characters[count - 2].raised = true;
      added.mayBreak = !added.space && MayBreak(previous, code);
    }
    x += glyph.advance;
    previous = code;
    previousFont = glyph.font;
  }

  void AddSprite(size_t index, size_t offset) {
    if (index >= style.sprites.size() || !style.sprites[index]) return;
    Character& added = layout.characters[count++];
    added = {x, uint32_t(index), uint32_t(offset), kSprite};
    added.mayBreak = previous == ' ';
    Vec2 extent = style.sprites[index]->size;
    x += extent.y > 0 ? kSpriteHeight * extent.x / extent.y : kSpriteHeight;
    previous = kObject;
    previousFont = nullptr;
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
  quadScale = 0;
  labelEnd = 0;
  if (!style.font) {
    text = {};
    quads = {};
  }

  characters.resize(text.size() + 1);
  Shaper shaper{*this};
  for (size_t i = 0; i < text.size();) {
    size_t offset = i;
    uint32_t code = uint8_t(text[i]);
    if (code == '<' && style.rich) {
      if (size_t length = shaper.ReadTag(text.substr(i), i)) {
        i += length;
        continue;
      }
    }
    if (code < 0x80) {
      ++i;
    } else {
      code = Utf8::Next(text, i);
      if (code == Texts::kLiteralLess) code = '<';
    }
    shaper.Add(code, offset);
  }
  shaper.EndLink();
  characters.resize(shaper.count + 1);
  characters.back() = {shaper.x, 0, uint32_t(text.size())};
}

// Calls `use` for each line, from the top. Returns false when a word had to be split.
template <class Use>
bool TextLayout::Break(float size, float width, Use use) const {
  const float limit = style.wrap ? width + kTolerance : std::numeric_limits<float>::infinity();
  const size_t count = CharacterCount();
  size_t first, breakAt, whole, run = 0;
  float indent;
  bool uncut = true;
  auto begin = [&](size_t character) {
    first = breakAt = whole = character;
    while (run + 1 < runs.size() && runs[run + 1].first <= character) ++run;
    indent = runs[run].first == character ? runs[run].start : runs[run].indent;
  };
  auto widthTo = [&](size_t end) {
    if (end == first) return indent;
    return indent + (characters[end].x - characters[first].x) * size +
           style.spacing * float(end - first - 1);
  };
  // A line that begins with a label breaks after it, if that leaves a line for the whole name.
  auto keepNameWhole = [&] {
    size_t name = labelEnd;
    while (name < breakAt && characters[name].space) ++name;
    bool fits = (characters[count].x - characters[name].x) * size <= limit;
    return name < breakAt && characters[name].mayBreak && fits ? name : breakAt;
  };
  begin(0);
  for (size_t i = 0; i < count;) {
    const Character& character = characters[i];
    if (character.newLine) {
      use(Line{first, i, indent, widthTo(i)});
      begin(++i);
      continue;
    }
    if (character.mayBreak) breakAt = i;
    if (!character.joined) whole = i;
    if (character.space || whole == first || widthTo(i + 1) <= limit) {
      ++i;
      continue;
    }
    if (breakAt == first) {
      breakAt = whole;
      uncut = false;
    }
    if (first < labelEnd) breakAt = keepNameWhole();
    size_t end = breakAt;
    while (end > first && characters[end - 1].space) --end;
    use(Line{first, end, indent, widthTo(end)});
    begin(i = breakAt);
  }
  use(Line{first, count, indent, widthTo(count)});
  return uncut;
}

void TextLayout::SetColor(Color color, bool withRing) {
  if (style.color == color && showsRing == withRing) return;
  style.color = color;
  showsRing = withRing;
  quadScale = 0;
}

Vec2 TextLayout::PreferredSize(float width) const {
  Vec2 needed;
  Break(style.size, width, [&](const Line& line) {
    needed.x = std::max(needed.x, line.width);
    needed.y += style.lineStep * style.size;
  });
  return needed;
}

// The line spacing above the first line and below the last one is not counted.
bool TextLayout::Fits(float size) const {
  float widest = 0, height = size - style.lineStep * size;
  bool uncut = Break(size, box.x, [&](const Line& line) {
    widest = std::max(widest, line.width);
    height += style.lineStep * size;
  });
  return uncut && widest <= box.x + kTolerance && height <= box.y + kTolerance;
}

// Returns how wide a line may be. Centred lines are of about one length, so that the last isn't
// left with a single word.
float TextLayout::LineLimit() const {
  if (!style.wrap || style.align != TextAlign::Center) return box.x;
  auto countLines = [&](float width) {
    size_t count = 0;
    bool uncut = Break(size, width, [&](const Line&) { ++count; });
    return uncut ? count : SIZE_MAX;
  };
  const size_t needed = countLines(box.x);
  if (needed == 1 || needed == SIZE_MAX) return box.x;
  float low = 0, high = box.x;
  while (high - low > size / 4) {
    float middle = (low + high) / 2;
    (countLines(middle) > needed ? low : high) = middle;
  }
  return high;
}

void TextLayout::Fit(Vec2 newBox) {
  box = {ClampLength(newBox.x, 0), ClampLength(newBox.y, 0)};
  size = style.size;
  if (style.smallest > 0 && style.smallest < size && !Fits(size)) {
    int low = std::max(int(style.smallest), 1), high = int(std::ceil(size));
    while (high - low > 1) {
      int middle = (low + high) / 2;
      (Fits(float(middle)) ? low : high) = middle;
    }
    size = float(low);
  }

  lines.clear();
  Break(size, LineLimit(), [&](const Line& line) { lines.push_back(line); });
  const float step = style.lineStep * size;
  float top = (step * float(lines.size()) - box.y) * float(style.anchor) / 2;
  for (Line& line : lines) {
    line.x += (box.x - line.width) * float(style.align) / 2;
    line.top = top;
    top -= step;
  }
  quadScale = 0;
}

size_t TextLayout::FittingCount() const {
  for (const Line& line : lines) {
    if (lines[0].top - line.top + size > box.y + kTolerance) return line.first;
    if (line.width <= box.x + kTolerance) continue;
    for (size_t i = line.first; i < line.end; ++i) {
      if (PenX(line, i + 1) - PenX(line, line.first) > box.x + kTolerance) return i;
    }
  }
  return CharacterCount();
}

// Returns the last line that begins at or before a character.
const TextLayout::Line* TextLayout::LineOf(size_t character) const {
  auto after = std::upper_bound(lines.begin(), lines.end(), character,
                                [](size_t at, const Line& line) { return at < line.first; });
  return lines.data() + (after - lines.begin()) - 1;
}

Rect TextLayout::CharacterRect(size_t character) const {
  if (lines.empty()) return {};
  const Line& line = *LineOf(character);
  const float left = PenX(line, character), step = style.lineStep * size;
  float right = character < CharacterCount() ? PenX(line, character + 1) : left;
  return {left, line.top - step, right - left, step};
}

std::vector<Rect> TextLayout::Rects(size_t first, size_t end) const {
  std::vector<Rect> rects;
  if (lines.empty()) return rects;
  for (const Line* line = LineOf(first); line <= &lines.back() && line->first < end; ++line) {
    size_t from = std::max(first, line->first), to = std::min(end, line->end);
    if (from >= to) continue;
    const float left = PenX(*line, from), step = style.lineStep * size;
    rects.push_back({left, line->top - step, PenX(*line, to) - left, step});
  }
  return rects;
}

int TextLayout::LinkAt(Vec2 point) const {
  for (size_t i = 0; i < links.size(); ++i) {
    for (const Rect& rect : Rects(links[i].first, links[i].end)) {
      if (rect.Contains(point)) return int(i);
    }
  }
  return -1;
}
