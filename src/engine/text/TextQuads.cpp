/*
 * Turns the lines of a layout into textured quads and keeps them until the pixel scale changes or
 * `quadScale` is set to 0. Quads reserves the vertices, then lets a Writer go over the text once
 * for the ring, if there is one, and once for the text itself, which so covers the ring. The
 * Writer takes places from the layout and pictures from the font set, and appends both to the
 * vertices and parts.
 */
#include "engine/text/TextLayout.h"

namespace {

// To the nearest whole number, without the call that std::round costs per glyph.
float Round(float value) {
  // Floats from 2^23 to 2^24 have no fraction, so adding 1.5 * 2^23 rounds: 2.3 becomes 2. This
  // holds for values within 2^22 of zero, sends halves to the even number, and breaks if the
  // compiler may reorder float sums.
  constexpr float kNoFraction = 3 << 22;
  return value + kNoFraction - kNoFraction;
}

}  // namespace

struct TextLayout::Writer {
  TextLayout& layout;
  Vertex* next;    // points into the reserved vertices
  float ring = 0;  // if any, only the outlines around the text are drawn, that wide

  TextQuads& quads = layout.quads;
  const TextStyle& style = layout.style;
  FontSet& fonts = style.font->Set();
  // Taken when the Writer is made, so `quadScale` must be set before.
  const float scale = layout.quadScale, size = layout.size;
  const float capHeight = style.font->CapHeight() * size;

  void Write(float withRing) {
    ring = withRing;
    // First, so that letters lie over their underlines.
    AddUnderlines();
    AddGlyphs();
  }

  float ToPixels(float length) const { return Round(length * scale) / scale; }
  // Capitals and digits stand in the middle of their line.
  float Baseline(float lineTop) const {
    // With size 20, line step 1.3 and capitals 14 high, the line is 26 high and the baseline 20
    // below its top, which leaves 6 above and below the capitals.
    return ToPixels(lineTop - (style.lineStep * size + capHeight) / 2);
  }

  Color ColorOf(const Run& run) const {
    // The ring ignores colours from tags, but fades with the text.
    if (ring > 0) return style.ringColor.WithAlpha(style.ringColor.a * style.color.a);
    return run.colored ? run.color.WithAlpha(run.color.a * style.color.a) : style.color;
  }

  void AddUnderlines() {
    // Small text would round to no thickness at all, so one device pixel is the least.
    const float thickness = std::max(ToPixels(size / 14), 1 / scale);
    for (size_t i = 0; i < layout.runs.size(); ++i) {
      const Run& run = layout.runs[i];
      if (!run.underlined) continue;
      const bool last = i + 1 == layout.runs.size();
      const size_t end = last ? layout.CharacterCount() : layout.runs[i + 1].first;
      const uint32_t color = ColorOf(run).Packed();
      for (const Rect& rect : layout.Rects(run.first, end)) {
        const float y = Baseline(rect.Top()) - 2 * thickness;
        Add(nullptr, {rect.x - ring, y - ring, rect.width + 2 * ring, thickness + 2 * ring}, {},
            color, color);
      }
    }
  }

  void AddGlyphs() {
    // Pictures are made no larger than `kLargestSize` and stretched beyond it. If that were 100,
    // size 75 at scale 2 would need 150 pixels: `enlarged` is 1.5, `unit` 0.75, and the strike's
    // size 75 / 0.75 = 100.
    const float enlarged = std::max(1.f, size * scale / FontSet::kLargestSize);
    const float unit = enlarged / scale;
    const auto& runs = layout.runs;
    size_t run = 0;
    uint32_t color = ColorOf(runs[0]).Packed();
    GlyphStrike* strike = nullptr;
    int strikeFont = -1;
    for (const Line& line : layout.lines) {
      const float baseline = Baseline(line.top);
      for (size_t i = line.first; i < line.end; ++i) {
        // Runs are only followed forwards, which works because lines and their parts are stored in
        // reading order.
        if (run + 1 < runs.size() && runs[run + 1].first <= i) {
          while (run + 1 < runs.size() && runs[run + 1].first <= i) ++run;
          color = ColorOf(runs[run]).Packed();
        }
        const Character& character = layout.characters[i];
        if (character.font == kSprite) {
          if (ring == 0) AddSprite(i, layout.PenX(line, i), baseline);
          continue;
        }
        if (character.font != strikeFont) {
          strikeFont = character.font;
          strike = &fonts.Strike(fonts.At(character.font), size / unit, ring / unit);
        }
        const GlyphPicture& picture = (*strike)[character.glyph];
        if (picture.page < 0) continue;
        float x = layout.PenX(line, i), y = baseline;
        if (i < layout.shifts.size()) {
          x += layout.shifts[i].x * size;
          // Rounded by itself, since the baseline already lies on a whole pixel.
          y += ToPixels(layout.shifts[i].y * size);
        }
        x = ToPixels(x);
        const Rect area{x + picture.area.x * unit, y + picture.area.y * unit,
                        picture.area.width * unit, picture.area.height * unit};
        uint32_t top = color, bottom = color;
        if (style.gradient && ring == 0 && !runs[run].colored) {
          top = Shade(area.Top() - baseline);
          bottom = Shade(area.y - baseline);
        }
        Add(fonts.Atlas().Page(picture.page), area, picture.uv, top, bottom);
      }
    }
  }

  uint32_t Shade(float height) const {
    // From `lower` at the baseline to the text's colour at the height of capitals; what reaches
    // beyond either gets the nearer colour.
    return Lerp(style.lower, style.color, std::clamp(height / capHeight, 0.f, 1.f)).Packed();
  }

  void AddSprite(size_t index, float x, float baseline) {
    const Character& character = layout.characters[index];
    const SpriteData& sprite = *style.sprites[character.glyph];
    // The entry for the end of the text gives even the last sprite a next one. Spacing is not part
    // of the width.
    const float width = (layout.characters[index + 1].x - character.x) * size;
    const float height = kSpriteHeight * size;
    // White keeps the picture's own colours; only the text's alpha applies.
    const uint32_t white = Color{1, 1, 1, style.color.a}.Packed();
    Add(sprite.texture, {x, baseline + (capHeight - height) / 2, width, height}, sprite.uv, white,
        white);
  }

  void Add(const std::shared_ptr<Texture>& texture, const Rect& area, const Rect& uv, uint32_t top,
           uint32_t bottom) {
    // Only the last part can be extended, since parts are drawn in order and a later quad may
    // overlap earlier ones.
    if (quads.parts.empty() || quads.parts.back().texture != texture) {
      quads.parts.push_back({texture, uint32_t(next - quads.vertices.data()), 0});
    }
    quads.parts.back().count += 4;
    // Pictures are stored from the top down while y runs up here, so the lower corners take
    // `uv.Top()`.
    next[0] = {area.x, area.y, uv.x, uv.Top(), bottom};
    next[1] = {area.x, area.Top(), uv.x, uv.y, top};
    next[2] = {area.Right(), area.Top(), uv.Right(), uv.y, top};
    next[3] = {area.Right(), area.y, uv.Right(), uv.Top(), bottom};
    next += 4;
  }
};

const TextQuads& TextLayout::Quads() {
  if (!style.font || quadScale == style.font->Set().PixelScale()) return quads;
  quadScale = style.font->Set().PixelScale();
  style.font->Set().Tidy();
  // Underlines are cut where runs and lines end.
  const size_t most = (CharacterCount() + runs.size() + lines.size()) * (style.ring > 0 ? 2 : 1);
  quads.parts.clear();
  // Add doesn't check for room, and the vertices must not move while `next` points into them. Ten
  // characters, two runs and one line reserve 13 quads, or 26 with a ring, which is 104 vertices.
  quads.vertices.resize(most * 4);
  Writer writer{*this, quads.vertices.data()};
  if (style.ring > 0 && showsRing) writer.Write(style.ring);
  writer.Write(0);
  quads.vertices.resize(size_t(writer.next - quads.vertices.data()));
  return quads;
}

void TextLayout::ForgetQuads() {
  quads = {};
  // Otherwise the next call of Quads would return the emptied ones.
  quadScale = 0;
}
