#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Reflect.h"
#include "engine/text/FontSet.h"

ENUM(TextAlign, Left, Center, Right)
ENUM(TextAnchor, Top, Middle, Bottom)

// Lengths in canvas units.
struct TextStyle {
  Font* font = nullptr;
  Font* bold = nullptr;  // for <b>
  float size = 36;
  float smallest = 0;  // the size may shrink to this to fit the box; 0: it never does
  float lineStep = 1.3f;
  float spacing = 0;  // added between characters
  TextAlign align = TextAlign::Left;
  TextAnchor anchor = TextAnchor::Top;
  bool wrap = true;
  bool rich = true;  // else tags are text like any other
  Color color;
  bool gradient = false;
  Color lower;  // with `gradient`: the colour at the foot of a line
  float ring = 0;
  Color ringColor;
  std::vector<SpriteRef> sprites;  // for <sprite>
};

// Four vertices each: bottom left, top left, top right, bottom right.
struct TextQuads {
  struct Part {
    std::shared_ptr<Texture> texture;
    uint32_t first, count;  // vertices
  };
  std::vector<Vertex> vertices;
  std::vector<Part> parts;  // in drawing order
};

// A text broken into lines in a box whose top left corner is the origin; y up, so lines lie below
// zero. Keeps its memory: one object per label, used again for each new text. A character is one
// code point that shows; tags are none.
class TextLayout {
 public:
  void SetText(std::string_view text, const TextStyle& style);
  // What the text takes when no line may be wider than `width`.
  Vec2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;
  void Fit(Vec2 box);

  // Made when first asked for after a change. Glyphs lie on whole device pixels if the origin does.
  const TextQuads& Quads();

  size_t CharacterCount() const { return characters.size() - 1; }
  // Where in the text a character begins; the text's length for the one after the last.
  size_t Offset(size_t character) const { return characters[character].offset; }
  // How many characters show before the first one that sticks out of the box.
  size_t FittingCount() const;
  // From the pen's place before a character to that behind it, as high as its line. The one after
  // the last has no width.
  Rect CharacterRect(size_t character) const;

  size_t LineCount() const { return lines.size(); }
  // After shrinking.
  float FontSize() const { return size; }

  struct Link {
    std::string id;
    size_t first, end;  // characters
  };
  const std::vector<Link>& Links() const { return links; }
  // Index of the link at a point, or -1.
  int LinkAt(Vec2 point) const;

 private:
  struct Character {
    float x = 0;  // parts of the font size from the start of the text
    uint32_t glyph = 0;
    uint32_t offset = 0;
    uint8_t font = 0;
    bool space = false, newLine = false, mayBreak = false, joined = false;
  };
  // Characters between two tags.
  struct Run {
    size_t first = 0;
    Color color;
    float start = 0;   // indent of a line that begins with this run
    float indent = 0;  // of lines that begin inside it
    int link = -1;
    bool colored = false, bold = false, underlined = false;
  };
  struct Line {
    size_t first, end;  // `end` leaves out spaces at a wrap
    float x, width;     // `width` counts from the box's edge, so with the indent
    float top = 0;
  };
  template <class Use>
  bool Break(float size, float width, Use use) const;
  bool Fits(float size) const;
  size_t ReadTag(std::string_view text, size_t character);
  void Compose(FontSet& fonts, float ring);
  void AddQuad(const std::shared_ptr<Texture>& texture, Rect area, Rect uv, uint32_t top,
               uint32_t bottom);
  float PenX(const Line& line, size_t character) const;

  TextStyle style;
  std::vector<Character> characters{1};  // one more, for the end
  std::vector<Run> runs;
  std::vector<Color> colors;  // of the open tags
  std::vector<Link> links;
  std::vector<Line> lines;
  Vec2 box;
  float size = 0;
  TextQuads quads;
  bool composed = false;
  float composedScale = 0;
};
