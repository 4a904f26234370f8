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

struct TextQuads {
  struct Part {
    std::shared_ptr<Texture> texture;  // none: plain white
    uint32_t first, count;             // vertices
  };
  std::vector<Vertex> vertices;  // in fours: bottom left, top left, top right, bottom right
  std::vector<Part> parts;       // in drawing order
};

// A text broken into lines in a box whose top left corner is the origin; y up, so lines lie below
// zero. Each label reuses one layout for all its texts, to avoid allocations. A character is one
// code point that shows, or a sprite.
class TextLayout {
 public:
  void SetText(std::string_view text, const TextStyle& style);
  void SetColor(Color color, bool withRing = true);
  // The size that the text needs when no line may be wider than `width`.
  Vec2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;
  void Fit(Vec2 box);

  // Made when first asked for after a change, also of the pixel scale. Glyphs lie on whole device
  // pixels when the origin does.
  const TextQuads& Quads();
  // Lets go of the pages of glyphs that the quads refer to.
  void ForgetQuads();

  size_t LineCount() const { return lines.size(); }
  float FontSize() const { return size; }  // after shrinking
  size_t CharacterCount() const { return characters.size() - 1; }
  // Where in the text a character begins; for the one after the last, the text's length.
  size_t Offset(size_t character) const { return characters[character].offset; }
  // How many characters come before the first one that sticks out of the box.
  size_t FittingCount() const;
  // As high as its line, from the character's start to the next one's. The one after the last has
  // no width: that is where a caret stands.
  Rect CharacterRect(size_t character) const;
  // One for each line on which some of the characters lie.
  std::vector<Rect> Rects(size_t first, size_t end) const;

  struct Link {
    std::string id;
    size_t first, end;  // characters
  };
  const std::vector<Link>& Links() const { return links; }
  // Index of the link at a point, or -1.
  int LinkAt(Vec2 point) const;

 private:
  static constexpr uint8_t kSprite = 255;        // in place of a font
  static constexpr float kSpriteHeight = 1.15f;  // in parts of the font size

  struct Shaper;
  struct Writer;
  struct Character {
    float x = 0;  // from the start of the text, in parts of the font size
    uint32_t glyph = 0;
    uint32_t offset = 0;
    uint8_t font = 0;
    bool newLine = false, space = false;
    bool mayBreak = false;  // before it
    bool joined = false;    // a mark on the character before
    bool raised = false;    // above another mark
  };
  // What tags say about the characters from `first` on.
  struct Run {
    size_t first = 0;
    Color color;
    float start = 0;   // indent of a line that begins with this run
    float indent = 0;  // of lines that begin inside it
    int link = -1;
    bool colored = false, bold = false, underlined = false;
  };
  struct Line {
    size_t first, end;  // spaces at a wrap belong to no line
    float x, width;     // the width includes the indent
    float top = 0;
  };

  template <class Use>
  bool Break(float size, float width, Use use) const;
  bool Fits(float size) const;
  float LineLimit() const;
  float PenX(const Line& line, size_t character) const {
    return line.x + (characters[character].x - characters[line.first].x) * size +
           style.spacing * float(character - line.first);
  }
  const Line* LineOf(size_t character) const;

  TextStyle style;
  bool showsRing = true;
  std::vector<Character> characters = std::vector<Character>(1);  // one more, for the end
  std::vector<Run> runs = std::vector<Run>(1);
  std::vector<Color> colors;  // of tags still open
  size_t labelEnd = 0;        // where the name begins in "[Rare]Sword"; 0 without such a label
  std::vector<Link> links;

  Vec2 box;
  float size = 0;
  std::vector<Line> lines;

  TextQuads quads;
  float quadScale = 0;  // the pixel scale they were made for; 0: out of date
};
