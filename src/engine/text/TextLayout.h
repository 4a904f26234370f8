#pragma once

#include <limits>
#include <optional>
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
// glyph or a sprite; a letter has several when marks stand on it.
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

  size_t LineCount() const;
  float FontSize() const { return size; }  // after shrinking
  size_t CharacterCount() const { return characters.size() - 1; }
  // Where in the text a character begins; for the one after the last, the text's length.
  size_t Offset(size_t character) const { return characters[character].offset; }
  // How many characters come before the first one that sticks out of the box.
  size_t FittingCount() const;
  // As high as its line, from the character's start to the next one's. The one after the last has
  // no width.
  Rect CharacterRect(size_t character) const;
  // One for each part of a line on which some of the characters lie.
  std::vector<Rect> Rects(size_t first, size_t end) const;

  struct Link {
    std::string id;
    size_t first, end;  // characters
  };
  const std::vector<Link>& Links() const { return links; }
  // Index of the link at a point, or -1.
  int LinkAt(Vec2 point) const;

  // A place between two letters. Where the direction changes, they stand apart, and the caret
  // stands at one of them.
  struct Caret {
    size_t offset = 0;         // in the text
    bool staysBehind = false;  // the letter before; else it stands before the next one
  };
  // Has no width.
  Rect CaretRect(Caret caret) const;
  Caret CaretAt(Vec2 point) const;
  // Takes the caret over the letter to its left or right.
  Caret MoveCaret(Caret caret, bool toRight) const;
  size_t NextLetter(size_t offset) const;
  size_t PreviousLetter(size_t offset) const;
  // Returns the offset of the picture that ends at an offset, or the same offset without one.
  size_t PictureBefore(size_t offset) const;
  // Like `Rects`, for a part of the text.
  std::vector<Rect> RectsBetween(size_t from, size_t to) const {
    return Rects(CharacterAt(from), CharacterAt(to));
  }

 private:
  static constexpr uint8_t kSprite = 255;        // in place of a font
  static constexpr float kSpriteHeight = 1.15f;  // in parts of the font size

  struct Reader;
  struct Writer;
  // Lengths are parts of the font size.
  struct Character {
    float x = 0;  // how far it is from the start of the text
    uint32_t offset = 0;
    uint16_t glyph = 0;
    uint8_t font = 0;
    bool newLine = false, space = false;
    bool mayBreak = false;  // before it
    bool joined = false;    // belongs to the character before, as a mark does
    uint8_t level = 0;      // odd where the text runs to the left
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
  // A line, or the part of one that runs one way.
  struct Line {
    size_t first, end;  // spaces at a wrap belong to no line
    float x, width;     // the width is the whole line's, and includes the indent
    float top = 0;
    uint8_t level = 0;       // odd: it runs from `x` to the left
    bool continues = false;  // the line of the part before
  };

  template <class Use>
  bool Break(float size, float width, Use use) const;
  bool Fits(float size) const;
  float LineLimit() const;
  void FindDirections(std::string_view text);
  void AddParts(const Line& line);
  float Advance(size_t first, size_t end) const {
    return (characters[end].x - characters[first].x) * size + style.spacing * float(end - first);
  }
  // Where a character begins, and the one before it ends.
  float StartX(const Line& line, size_t character) const {
    const float advance = Advance(line.first, character);
    return line.x + (line.level % 2 ? -advance : advance);
  }
  // The left side of a character.
  float PenX(const Line& line, size_t character) const {
    return StartX(line, character + line.level % 2);
  }
  const Line* LineOf(size_t character) const;
  size_t CharacterAt(size_t offset) const;
  template <class Distance>
  std::optional<Caret> FindCaret(Distance distance) const;

  TextStyle style;
  bool showsRing = true;
  std::vector<Character> characters = std::vector<Character>(1);  // one more, for the end
  std::vector<Vec2> shifts;  // of glyphs from their places; none for characters behind its end
  std::vector<Run> runs = std::vector<Run>(1);
  std::vector<Color> colors;  // of tags still open
  bool runsBothWays = false;
  size_t labelEnd = 0;  // where the name begins in "[Rare]Sword"; 0 without such a label
  std::vector<Link> links;

  Vec2 box;
  float size = 0;
  std::vector<Line> lines;

  TextQuads quads;
  float quadScale = 0;  // the pixel scale they were made for; 0: out of date
};
