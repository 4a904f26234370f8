#include "engine/text/TextLayout.h"

#include <unicode/utf8.h>

#include <charconv>

namespace {

constexpr uint8_t kSprite = 255;
constexpr float kSpriteHeight = 1.15f;  // parts of the font size
constexpr uint32_t kObject = 0xFFFC;    // stands for a sprite among characters

// A box measured for a text must hold it in spite of rounding on the way.
constexpr float kTolerance = 0.01f;

bool IsMark(uint32_t c) {
  return (c >= 0x300 && c <= 0x36F) || c == 0xE31 || (c >= 0xE33 && c <= 0xE3A) ||
         (c >= 0xE47 && c <= 0xE4E) || c == 0x3099 || c == 0x309A;
}

bool IsIdeographic(uint32_t c) {
  return (c >= 0x2E80 && c <= 0xD7FF) || (c >= 0xF900 && c <= 0xFAFF) ||
         (c >= 0xFE30 && c <= 0xFE4F) || (c >= 0xFF00 && c <= 0xFFEF) ||
         (c >= 0x20000 && c <= 0x3FFFF);
}

bool Among(uint32_t c, std::u32string_view set) { return set.find(char32_t(c)) != set.npos; }

// Between ideographs, but closing marks stay with what they close and opening ones with what they
// open.
bool MayBreak(uint32_t before, uint32_t after) {
  return (IsIdeographic(before) || IsIdeographic(after)) && !IsMark(after) &&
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
  if (inside.starts_with('/')) {
    tag.closing = true;
    inside.remove_prefix(1);
  } else if (inside.ends_with('/')) {
    inside.remove_suffix(1);
  }
  tag.name = inside.substr(0, inside.find_first_of("= "));
  size_t equals = inside.find('=');
  if (equals != inside.npos) tag.value = inside.substr(equals + 1);
  if (tag.value.size() > 1 && tag.value.front() == '"' && tag.value.back() == '"') {
    tag.value = tag.value.substr(1, tag.value.size() - 2);
  }
  return tag;
}

bool ParseTagColor(std::string_view text, Color& color) {
  constexpr std::pair<std::string_view, uint32_t> kNames[] = {
      {"green", 0x00FF00}, {"red", 0xFF0000}, {"yellow", 0xFFEB04}, {"white", 0xFFFFFF}};
  for (auto& [name, rgb] : kNames) {
    if (text != name) continue;
    color = Color::Hex(rgb);
    return true;
  }
  return text.starts_with('#') && Parse(text, color);
}

template <class Number>
Number ToNumber(std::string_view text) {
  Number value{};
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

}  // namespace

// Returns the length of the tag at the start of the text, 0 when there is none that means anything.
size_t TextLayout::ReadTag(std::string_view text, size_t character) {
  Tag tag = ParseTag(text);
  if (!tag.length) return 0;
  Run run = runs.back();
  if (run.first != character) run.start = run.indent;
  run.first = character;

  if (tag.name == "color") {
    if (tag.closing) {
      if (!colors.empty()) colors.pop_back();
    } else {
      Color color = colors.empty() ? style.color : colors.back();
      ParseTagColor(tag.value, color);
      colors.push_back(color);
    }
    run.colored = !colors.empty();
    if (run.colored) run.color = colors.back();
  } else if (tag.name == "b") {
    run.bold = !tag.closing;
  } else if (tag.name == "u") {
    run.underlined = !tag.closing;
  } else if (tag.name == "indent") {
    run.indent = tag.closing ? 0 : ToNumber<float>(tag.value);
    if (!tag.closing) run.start = run.indent;
  } else if (tag.name == "link") {
    if (run.link >= 0) links[run.link].end = character;
    run.link = tag.closing ? -1 : int(links.size());
    if (!tag.closing) links.push_back({std::string(tag.value), character, character});
  } else {
    return 0;
  }
  if (runs.back().first == character) {
    runs.back() = run;
  } else {
    runs.push_back(run);
  }
  return tag.length;
}

void TextLayout::SetText(std::string_view text, const TextStyle& newStyle) {
  style = newStyle;
  style.size = style.size > 1 ? std::min(style.size, 10000.f) : 1;
  runs.assign(1, {});
  links.clear();
  colors.clear();
  lines.clear();
  composed = false;
  if (!style.font) text = {};
  characters.resize(text.size() + 1);

  size_t count = 0;
  float x = 0;
  uint32_t previous = 0;
  Font *font = style.font, *previousFont = nullptr;
  for (size_t i = 0; i < text.size();) {
    Character& next = characters[count];
    size_t offset = i;
    uint32_t code = uint8_t(text[i]);
    if (code == '<' && style.rich) {
      std::string_view rest = text.substr(i);
      if (Tag tag = ParseTag(rest); tag.length && tag.name == "sprite") {
        i += tag.length;
        size_t sprite = ToNumber<uint32_t>(tag.value);
        if (sprite >= style.sprites.size() || !style.sprites[sprite]) continue;
        next = {.x = x, .glyph = uint32_t(sprite), .offset = uint32_t(offset), .font = kSprite};
        next.mayBreak = previous == ' ';
        Vec2 extent = style.sprites[sprite]->size;
        x += extent.y > 0 ? extent.x / extent.y * kSpriteHeight : kSpriteHeight;
        ++count;
        previous = kObject;
        previousFont = nullptr;
        continue;
      }
      if (size_t length = ReadTag(rest, count)) {
        i += length;
        font = runs.back().bold && style.bold ? style.bold : style.font;
        continue;
      }
    }
    if (code < 0x80) {
      ++i;
    } else {
      UChar32 decoded;
      U8_NEXT(text.data(), i, text.size(), decoded);
      code = decoded < 0 ? 0xFFFD : uint32_t(decoded);
    }

    const Font::Glyph& glyph = font->Find(code);
    if (glyph.font == previousFont) x += glyph.font->Kerning(previous, code);
    next = {.x = x,
            .glyph = glyph.index,
            .offset = uint32_t(offset),
            .font = uint8_t(glyph.font->Index())};
    next.newLine = code == '\n';
    next.space = code == ' ' || code == 0x3000;
    if (previous == ' ' || previous == 0x3000) {
      next.mayBreak = !next.space;
    } else if ((previous | code) >= 0x80) {
      next.joined = IsMark(code);
      next.mayBreak = !next.space && MayBreak(previous, code);
    }
    x += glyph.advance;
    previous = code;
    previousFont = glyph.font;
    ++count;
  }
  if (runs.back().link >= 0) links.back().end = count;
  characters.resize(count + 1);
  characters[count] = {.x = x, .offset = uint32_t(text.size())};
}

// Hands out the lines from the top. False when a word had to be cut.
template <class Use>
bool TextLayout::Break(float size, float width, Use use) const {
  const size_t count = CharacterCount();
  size_t first = 0, breakAt = 0, whole = 0, run = 0;
  float indent = 0;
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
    if (character.space || whole == first || widthTo(i + 1) <= width) {
      ++i;
      continue;
    }
    if (breakAt == first) {
      breakAt = whole;
      uncut = false;
    }
    size_t end = breakAt;
    while (end > first && characters[end - 1].space) --end;
    use(Line{first, end, indent, widthTo(end)});
    begin(i = breakAt);
  }
  use(Line{first, count, indent, widthTo(count)});
  return uncut;
}

Vec2 TextLayout::PreferredSize(float width) const {
  Vec2 needed;
  float limit = style.wrap ? width + kTolerance : std::numeric_limits<float>::infinity();
  Break(style.size, limit, [&](const Line& line) {
    needed.x = std::max(needed.x, line.width);
    needed.y += style.lineStep * style.size;
  });
  return needed;
}

// The space above the first line and below the last may stick out.
bool TextLayout::Fits(float size) const {
  float widest = 0, bottom = size;
  float limit = style.wrap ? box.x + kTolerance : std::numeric_limits<float>::infinity();
  bool uncut = Break(size, limit, [&](const Line& line) {
    widest = std::max(widest, line.width);
    bottom += style.lineStep * size;
  });
  return uncut && widest <= box.x + kTolerance &&
         bottom - style.lineStep * size <= box.y + kTolerance;
}

void TextLayout::Fit(Vec2 newBox) {
  box = newBox;
  size = style.size;
  composed = false;
  if (style.smallest > 0 && style.smallest < size && !Fits(size)) {
    int low = int(style.smallest), high = int(std::ceil(size));
    while (high - low > 1) {
      int middle = (low + high) / 2;
      (Fits(float(middle)) ? low : high) = middle;
    }
    size = float(std::max(low, 1));
  }

  lines.clear();
  float limit = style.wrap ? box.x + kTolerance : std::numeric_limits<float>::infinity();
  Break(size, limit, [&](const Line& line) { lines.push_back(line); });
  float step = style.lineStep * size;
  float top = -(box.y - step * float(lines.size())) * float(style.anchor) / 2;
  for (Line& line : lines) {
    line.x += (box.x - line.width) * float(style.align) / 2;
    line.top = top;
    top -= step;
  }
}

float TextLayout::PenX(const Line& line, size_t character) const {
  return line.x + (characters[character].x - characters[line.first].x) * size +
         style.spacing * float(character - line.first);
}

size_t TextLayout::FittingCount() const {
  for (const Line& line : lines) {
    if (size - line.top > box.y + kTolerance) return line.first;
    if (line.width <= box.x + kTolerance) continue;
    for (size_t i = line.first; i < line.end; ++i) {
      if (PenX(line, i + 1) - line.x > box.x + kTolerance) return i;
    }
  }
  return CharacterCount();
}

Rect TextLayout::CharacterRect(size_t character) const {
  auto after =
      std::upper_bound(lines.begin(), lines.end(), character,
                       [](size_t wanted, const Line& line) { return wanted < line.first; });
  if (after == lines.begin()) return {};
  const Line& line = after[-1];
  float step = style.lineStep * size, left = PenX(line, character);
  float right = character < CharacterCount() ? PenX(line, character + 1) : left;
  return {left, line.top - step, right - left, step};
}

int TextLayout::LinkAt(Vec2 point) const {
  for (size_t i = 0; i < links.size(); ++i) {
    for (size_t c = links[i].first; c < links[i].end; ++c) {
      if (CharacterRect(c).Contains(point)) return int(i);
    }
  }
  return -1;
}

void TextLayout::AddQuad(const std::shared_ptr<Texture>& texture, Rect area, Rect uv, uint32_t top,
                         uint32_t bottom) {
  if (quads.parts.empty() || quads.parts.back().texture != texture) {
    quads.parts.push_back({texture, uint32_t(quads.vertices.size()), 0});
  }
  quads.parts.back().count += 4;
  quads.vertices.insert(quads.vertices.end(),
                        {{area.x, area.y, uv.x, uv.Top(), bottom},
                         {area.x, area.Top(), uv.x, uv.y, top},
                         {area.Right(), area.Top(), uv.Right(), uv.y, top},
                         {area.Right(), area.y, uv.Right(), uv.Top(), bottom}});
}

void TextLayout::Compose(FontSet& fonts, float ring) {
  const float scale = fonts.PixelScale();
  const float enlarged = std::max(1.f, size * scale / FontSet::kLargestSize);
  const float unit = enlarged / scale, texel = 1.f / GlyphAtlas::kPageSize;
  const float capHeight = style.font->CapHeight() * size;
  GlyphStrike* strike = nullptr;
  int strikeFont = -1;
  size_t run = 0;
  for (const Line& line : lines) {
    float baseline = line.top - (style.lineStep * size + capHeight) / 2;
    baseline = std::round(baseline * scale) / scale;
    for (size_t i = line.first; i < line.end; ++i) {
      const Character& character = characters[i];
      while (run + 1 < runs.size() && runs[run + 1].first <= i) ++run;
      float x = PenX(line, i);
      if (character.font == kSprite) {
        if (ring > 0) continue;
        const SpriteData& sprite = *style.sprites[character.glyph];
        float height = kSpriteHeight * size;
        Rect area{x, baseline + (capHeight - height) / 2,
                  (characters[i + 1].x - character.x) * size, height};
        uint32_t white = Color{1, 1, 1, style.color.a}.Packed();
        AddQuad(sprite.texture, area, sprite.uv, white, white);
        continue;
      }
      if (character.font != strikeFont) {
        strikeFont = character.font;
        strike = &fonts.Strike(fonts.At(character.font), size / unit, ring / unit);
      }
      const GlyphPicture& picture = (*strike)[character.glyph];
      if (picture.page < 0) continue;
      x = std::round(x * scale) / scale;
      Rect area{x + picture.left * unit, baseline + (picture.top - picture.height) * unit,
                picture.width * unit, picture.height * unit};
      Rect uv{picture.x * texel, picture.y * texel, picture.width * texel, picture.height * texel};
      uint32_t top, bottom;
      if (ring > 0) {
        top = bottom = style.ringColor.WithAlpha(style.ringColor.a * style.color.a).Packed();
      } else if (runs[run].colored) {
        top = bottom = runs[run].color.Packed();
      } else if (style.gradient) {
        auto shade = [&](float y) {
          return Lerp(style.lower, style.color, std::clamp((y - baseline) / capHeight, 0.f, 1.f))
              .Packed();
        };
        top = shade(area.Top());
        bottom = shade(area.y);
      } else {
        top = bottom = style.color.Packed();
      }
      AddQuad(fonts.Atlas().Page(picture.page), area, uv, top, bottom);
    }
  }
}

const TextQuads& TextLayout::Quads() {
  if (!style.font) return quads;
  FontSet& fonts = style.font->Set();
  if (composed && composedScale == fonts.PixelScale()) return quads;
  composed = true;
  composedScale = fonts.PixelScale();
  fonts.Tidy();
  quads.vertices.clear();
  quads.parts.clear();
  if (style.ring > 0) Compose(fonts, style.ring);
  Compose(fonts, 0);
  return quads;
}
